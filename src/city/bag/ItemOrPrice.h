#pragma once

namespace engine {
class Image;
class Text;
}  // namespace engine

// On a button: the items with which he pays; or, when there is a price, the diamonds that stand in for them.
void ShowItemOrPrice(const Handle<Image>& icon, const Handle<Text>& text, int item, int count, int price);

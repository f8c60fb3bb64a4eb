#pragma once

// Shows on a button what an action costs: `count` pieces of `item`, or `price` diamonds if `price` isn't 0.
void ShowItemOrPrice(const Handle<Image>& icon, const Handle<Text>& text, int item, int count, int price);

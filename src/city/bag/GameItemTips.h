#pragma once

namespace engine {
class Image;
class Text;
}  // namespace engine

// An item in a tip. With a picture, the number says how many are given; without one, how many the player holds.
class GameItemTips : public Component {
public:
    virtual void InitData(int itemId, int num);
    void ShowItemTips(int num);  // shows that the player holds `num` of the item

protected:
    Handle<Text> name, count;
    Handle<Text> desc;  // description; the template may leave it out, like the pictures

private:
    BOUND(GameItemTips)
    Handle<Image> icon, qulity;
    Handle<Text> label;  // short text on the item's picture
};

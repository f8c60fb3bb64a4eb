#pragma once

// An item in a tip. If its XML file has a picture, the tip shows how many of the item are given, otherwise how many the
// player has.
class GameItemTips : public Component {
public:
    virtual void InitData(int itemId, int num);
    void ShowItemTips(int num);  // shows that the player has `num` of the item

protected:
    Handle<Text> name, count;
    Handle<Text> desc;  // description; optional, like the following elements

private:
    BOUND(GameItemTips)
    Handle<Image> icon, qulity;
    Handle<Text> label;  // short text on the item's picture
};

#pragma once

namespace engine {
class Image;
class Text;
}  // namespace engine

// An item in a tip. With its picture it tells how many are given, without it how many the player has.
class GameItemTips : public Component {
public:
    virtual void InitData(int itemId, int num);
    void ShowItemTips(int num);  // so many are held

protected:
    Handle<Text> name, count;
    Handle<Text> desc;  // may be left out, like the pictures

private:
    BOUND(GameItemTips)
    Handle<Image> icon, qulity;
    Handle<Text> label;  // on the picture
};

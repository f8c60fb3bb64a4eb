#pragma once
// Small parts for screens that list soldiers.
#include "ui/widgets/BaseItemData.h"

// A cell with the number of soldiers of a kind. ChangeData notifies the screen, which then has to call InitData. No XML
// file uses this class at present.
class TroopsNumber : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void InitData(const Msg::Troop& troop);

private:
    BOUND(TroopsNumber)
    Handle<Text> numText;
};

// A widget that shows a cost, which may be coloured, with the picture of an item. No XML file uses this class at
// present.
class TrainCostInfo : public Component {
public:
    // Shows the cost; an empty `spriteName` keeps the present picture.
    void InitData(const std::string& text, const std::string& spriteName);

private:
    BOUND(TrainCostInfo)
    Handle<Text> cost;
    Handle<Image> icon;
};

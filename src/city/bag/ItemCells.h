#pragma once
// Cells that show an item in less space than ItemInfoDataCell does.
#include "city/bag/ItemCell.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// An item in a narrow row. The cell's value is a Ref<ItemInfoEntity>.
class SmallItemInfoDataCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickShowTips();

private:
    BOUND(SmallItemInfoDataCell)
};

// A chest, whose tip lists the possible contents. The cell's value is a Ref<ItemInfoEntity>.
class DropItemInfoCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickShowTips();

private:
    BOUND(DropItemInfoCell)
};

// A list cell that shows an item from an opened chest. The cell's value is a Ref<Msg::BagInfo>.
class DisplayDropItemCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(DisplayDropItemCell)
};

// An item from a chest or a battle, with a tip. The cell's value is a Ref<Msg::BagInfo>.
class DropItem : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void InitData(const Msg::BagInfo& stack);
    void ClickShowTips();

private:
    BOUND(DropItem)
};

// A cell that shows only the picture of a possible prize. The cell's value is the item's id.
class ItemIconShow : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    void ShowItemIcon(int id);
    void ShowItemIcon(const std::string& iconName);
    void ClickShowTips();

private:
    BOUND(ItemIconShow)
    Handle<Image> bg, icon;
    ::ShowType ShowType = ::ShowType::ShowItemIcon;  // whether the tip lists the contents or explains the item
    Ref<Ovren::GDS::ItemNew> itemNew;
};

// A picture that the XML file chooses, as a placeholder for a reward that is not certain. No XML file uses this class
// at present.
class ChanceItem : public BaseItemData {
public:
    void ChangeData(int, const Value&) override {}

private:
    BOUND(ChanceItem)
    Handle<Image> icon;
};

// A picture with a text, both set in the XML file. No XML file uses this class at present.
class RewardConfirmItem : public BaseItemData {
public:
    void ChangeData(int, const Value&) override {}

private:
    BOUND(RewardConfirmItem)
    Handle<Image> icon;
    Handle<Text> production;
};

struct SupplyItem {
    bool selfSupply = false;
};

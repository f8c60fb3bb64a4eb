#pragma once
// The smaller relatives of ItemInfoDataCell.
#include "city/bag/ItemCell.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace Msg {
struct BagInfo;
}

// An item in a narrow row: a Ref<ItemInfoEntity>.
class SmallItemInfoDataCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickShowTips();

private:
    BOUND(SmallItemInfoDataCell)
};

// A chest, whose tip lists what can be in it: a Ref<ItemInfoEntity>.
class DropItemInfoCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickShowTips();

private:
    BOUND(DropItemInfoCell)
};

// What a chest has given, in a long list: a Ref<Msg::BagInfo>.
class DisplayDropItemCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(DisplayDropItemCell)
};

// What a chest or a battle has given, with a tip: a Ref<Msg::BagInfo>.
class DropItem : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void InitData(const Msg::BagInfo& stack);
    void ClickShowTips();

private:
    BOUND(DropItem)
};

// Something that can be won, as a picture alone: the number of an item.
class ItemIconShow : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    void ShowItemIcon(int id);
    void ShowItemIcon(const std::string& iconName);
    void ClickShowTips();

private:
    BOUND(ItemIconShow)
    Handle<Image> bg, icon;
    ::ShowType ShowType = ::ShowType::ShowItemIcon;  // its tip lists what is in it, or tells what it is good for
    Ref<Ovren::GDS::ItemNew> itemNew;
};

// A picture that its template chooses, in the place of something that may or may not come.
class ChanceItem : public BaseItemData {
public:
    void ChangeData(int index, const Value&) override { mIndex = index; }

private:
    BOUND(ChanceItem)
    Handle<Image> icon;
};

// A picture with a text, both as its template has them.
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

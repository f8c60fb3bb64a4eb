#pragma once
#include "city/bag/ItemCell.h"

// An item with its picture, its name and how many there are: a Ref<ItemInfoEntity>.
class ItemInfoDataCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void UpdateItemCount(int number);
    void HideName();
    void ClickShowTips();  // shows a tip that explains the item
    void PlayEnterAnimation();

    // Called when the picture has flown to where it belongs; must be set before the item.
    Delegate<void()> aniamtionCallback;

private:
    BOUND(ItemInfoDataCell)
    Handle<Text> desText;
};

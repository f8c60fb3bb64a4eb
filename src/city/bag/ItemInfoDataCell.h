#pragma once
#include "city/bag/ItemCell.h"

// A cell with an item's picture, name and count. Its value is a Ref<ItemInfoEntity>.
class ItemInfoDataCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void UpdateItemCount(int number);
    void HideName();
    void ClickShowTips();  // shows a tip that explains the item
    void PlayEnterAnimation();

    // Called when the picture has flown to where the item belongs. Must be set before ChangeData.
    Delegate<void()> aniamtionCallback;

private:
    BOUND(ItemInfoDataCell)
    Handle<Text> desText;
};

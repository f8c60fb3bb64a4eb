#pragma once
#include "city/bag/ItemCell.h"

// An item with its picture, its name and how many there are: a Ref<ItemInfoEntity>.
class ItemInfoDataCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void UpdateItemCount(int number);
    void HideName();
    void ClickShowTips();  // tells what it is good for
    void PlayEnterAnimation();

    Delegate<void()> aniamtionCallback;  // its picture has flown to where it belongs; to be set before the item

private:
    BOUND(ItemInfoDataCell)
    Handle<Text> desText;
};

#pragma once
#include "city/bag/ItemCell.h"

// An item that begins a buff, or makes it last longer. It is given as its number.
class BuffItemCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void UseBuffItem();
    void BuyBuffItem();

private:
    BOUND(BuffItemCell)
    void ItemDetailShow();
    void SendUse(int id, bool isBuy);

    Handle<SceneObject> canUse, canBuy;
    Handle<Text> desc, Money;
};

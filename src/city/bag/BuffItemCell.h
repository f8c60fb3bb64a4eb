#pragma once
#include "city/bag/ItemCell.h"

// A cell that shows an item that starts or prolongs a buff. The cell's value is the item's id.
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

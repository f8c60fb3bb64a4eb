#pragma once
#include "city/screen/UseItemCell.h"

// An item that begins a buff, or makes it last longer. It is given as its number.
class BuffItemCell : public UseItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickUseBtn() override;
    void ClickBuyBtn() override;

private:
    BOUND(BuffItemCell)
    void SendUse(bool isBuy) const;
    int itemId_ = 0;
};

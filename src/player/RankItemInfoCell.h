#pragma once
#include "city/bag/ItemInfoDataCell.h"

// An item that can be won, whatever its number.
class RankItemInfoCell : public ItemInfoDataCell {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(RankItemInfoCell)
};

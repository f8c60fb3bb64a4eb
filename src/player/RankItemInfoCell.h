#pragma once
#include "city/bag/ItemInfoDataCell.h"

// A cell for an item that can be won, without its count.
class RankItemInfoCell : public ItemInfoDataCell {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(RankItemInfoCell)
};

/*
 * Lets the base class fill the cell, then sets its count to 0.
 */
#include "player/RankItemInfoCell.h"

BIND(RankItemInfoCell)

void RankItemInfoCell::ChangeData(int index, const Value& item) {
    ItemInfoDataCell::ChangeData(index, item);
    UpdateItemCount(0);
}

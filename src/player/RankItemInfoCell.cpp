#include "player/RankItemInfoCell.h"

BIND(RankItemInfoCell)
TEMPLATES(RankItemInfoCell, "rankItem_cell")

void RankItemInfoCell::ChangeData(int index, const Value& item) {
    ItemInfoDataCell::ChangeData(index, item);
    UpdateItemCount(0);
}

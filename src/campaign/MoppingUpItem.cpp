/*
 * Shows what one round of a sweep brought in, by turning the rewards of the server's message into
 * the item entities that the list of cells takes.
 */
#include "campaign/MoppingUpItem.h"

#include "engine/text/Text.h"
#include "msg/battle.h"
#include "player/ItemInfoDataCell.h"
#include "player/ItemInfoEntity.h"
#include "ui/FillCells.h"
#include "ui/LocalizationMgr.h"

BIND(MoppingUpItem, title, items)

void MoppingUpItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    // The index counts from 0, so the first cell shows 1.
    title->SetText(LocalizationMgr::GetTextForKey("UI.MoppingTimes", {index + 1}));
    std::vector<Ref<ItemInfoEntity>> gained;
    for (const auto& reward : item.As<Ref<Msg::SweepReward>>()->rewards)
        gained.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = reward->id, .count = reward->count}));
    FillCells(items, gained);
}

#include "hero/campaign/MoppingUpItem.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "engine/text/Text.h"
#include "msg/battle.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"

BIND(MoppingUpItem, title, items)

void MoppingUpItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    title->SetText(LocalizationMgr::GetTextForKey("UI.MoppingTimes", {index + 1}));
    std::vector<Ref<ItemInfoEntity>> gained;
    for (const auto& reward : item.As<Ref<Msg::SweepReward>>()->rewards)
        gained.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = reward->id, .count = reward->count}));
    FillCells(items, gained);
}

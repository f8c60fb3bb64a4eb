#include "hero/campaign/ExpeditionItem.h"

#include "city/bag/ItemInfoEntity.h"

BIND(ExpeditionItem, firstKillGo, ShowItemTips)

void ExpeditionItem::InitData(int itemId, int num, bool isFirstKill, UIMaskManager::OvrenUiClickEvent ce) {
    MaskClickEvent = std::move(ce);
    Owner().SetActive(ShowItem(itemId, num));
    firstKillGo->SetActive(isFirstKill);
}

void ExpeditionItem::ChangeData(int, const Value& item) {
    const auto reward = item.As<Ref<ItemInfoEntity>>();
    InitData(reward->id, static_cast<int>(reward->count), /*isFirstKill=*/false, MaskClickEvent);
}

void ExpeditionItem::ShowItemTips() { ShowHeldTips(*Owner().Rect()); }

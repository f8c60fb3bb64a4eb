#include "hero/campaign/ExpeditionMonster.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "city/bag/ShowItemTipsEntity.h"
#include "hero/campaign/Enemies.h"

BIND(ExpeditionMonster, icon, name, count, ShowTips)

void ExpeditionMonster::InitData(int armyId, int number, UIMaskManager::OvrenUiClickEvent holes) {
    aid = armyId;
    clickEvent = std::move(holes);
    icon->SetSprite(Enemies::PictureOf(aid));
    name->SetText(Enemies::NameOf(aid));
    count->SetText(std::to_string(number));
}

void ExpeditionMonster::ShowTips() {
    const auto tips = ShowItemTipsEntity::At(*Owner().Rect(), {MakeRef<ItemInfoEntity>(aid, 0)});
    tips->tipsType = TipsType::ArmyDesc;
    tips->clickEvent = clickEvent;
    ShowItemInfoTips::Show(tips);
}

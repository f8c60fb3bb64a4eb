/*
 * Fills the tip of a piece of equipment. The id is that of the item in the bag and is first
 * translated into the id of the piece. If there is no such piece, the tip is left unchanged.
 */
#include "hero/roster/gear/EquipmentInfoTips.h"

#include "gds/HeroColourItem.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"

BIND(EquipmentInfoTips, level, content)

void EquipmentInfoTips::InitData(int itemId, int num) {
    const auto piece = HeroColourItemManager::Instance()->GetDataByID(OvrenUtils::GetHeroColorItemIdForItemId(itemId));
    if (!piece) return;
    level->SetText(Word("UI.LevelLimits", {piece->GetNeedHeroLevel()}));
    name->SetText(Word(piece->GetName()));
    desc->SetText(Word(piece->GetShortDes()));
    ShowItemTips(num);
    content->SetActive(!piece->GetEffect().empty());
    OvrenUtils::AddItems(piece->GetEffect(), content, _itemManagers, CellName::EQcomposeEffectCell);
}

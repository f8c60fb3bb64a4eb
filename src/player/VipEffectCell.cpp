/*
 * Fills a cell with one VIP effect: its name from the table Effect, its value as EffectModel gives
 * it, and a mark if VipModel counts it as new at that VIP level.
 */
#include "player/VipEffectCell.h"

#include "city/EffectModel.h"
#include "engine/text/Text.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "player/VipModel.h"
#include "ui/LocalizationMgr.h"

BIND(VipEffectCell, desc, val, newGo)
TEMPLATES(VipEffectCell, "VipEffect_cell")

void VipEffectCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto entity = item.As<Ref<VipEffectEntity>>();
    const auto effect = EffectManager::Instance()->GetDataByID(entity->effectId);
    // An effect without a row in the table gets an empty name; its value and mark are still set.
    desc->SetText(effect ? LocalizationMgr::GetTextForKey(effect->GetName()) : "");
    val->SetText(Model<EffectModel>()->GetEffectValueForType(entity->effectId, entity->effectVal));
    newGo->SetActive(VipModel::IsNewEffect(entity->vipLv, entity->effectId, entity->effectVal));
}

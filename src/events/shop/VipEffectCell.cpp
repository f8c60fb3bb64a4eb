/*
 * Fills a list cell with the name and the formatted value of a VIP effect, and asks VipModel
 * whether to mark it as new. If the effect has no row in the table, both texts are cleared.
 */
#include "events/shop/VipEffectCell.h"

#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "gds/Effect.h"
#include "ui/text/LocalizationMgr.h"

BIND(VipEffectCell, desc, val, newGo)

void VipEffectCell::ChangeData(int, const Value& item) {
    const auto entity = item.As<Ref<VipEffectEntity>>();
    const auto effect = EffectManager::Instance()->GetDataByID(entity->effectId);
    desc->SetText(effect ? LocalizationMgr::GetTextForKey(effect->GetName()) : "");
    val->SetText(
        effect ? OvrenUtils::GetEffectDataForType(entity->effectVal, static_cast<EffectDataType>(effect->GetType()))
               : "");
    newGo->SetActive(VipModel::IsNewEffect(entity->vipLv, entity->effectId, entity->effectVal));
}

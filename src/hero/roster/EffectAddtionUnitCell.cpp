#include "hero/roster/EffectAddtionUnitCell.h"

#include "city/screen/EffectModel.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(EffectAddtionUnitCell, EffectName, EffectValue)

void EffectAddtionUnitCell::ChangeData(int, const Value& item) {
    const int id = item.As<int>();
    const auto effect = EffectManager::Instance()->GetDataByID(id);
    const auto effects = Model<EffectModel>();
    const int addition = Model<HeroModel>()->GetGariisonEffectById(id);
    // If the effect has no value, its cell is hidden and not destroyed, because the list will use the cell again.
    Owner().SetActive(addition > 0 || effects->Get(id) != 0);
    std::string text = effects->GetEffectValueForType(id, effects->Get(id));
    if (addition > 0)
        text += OvrenUtils::GetStringWithSpecialColor("+" + effects->GetEffectValueForType(id, addition), "#00FF00");
    EffectName->SetText(effect ? Word(effect->GetName()) : "");
    EffectValue->SetText(text);
}

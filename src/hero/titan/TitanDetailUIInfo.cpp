#include "hero/titan/TitanDetailUIInfo.h"

#include "city/screen/EffectModel.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "hero/titan/TitanAttributeRows.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(TitanDetailUIInfo, cdText, attriTrans, equipTrans, trans)

void TitanDetailUIInfo::InitUIData(const Values&) {
    CheckRecoverTime();
    ShowTitanAttributes(attriTrans, Model<TitanModel>()->GetLevelLines());
    InitEquipmentAttr();
    Layout::Rebuild(*trans);
}

void TitanDetailUIInfo::CheckRecoverTime() {
    const auto titan = Model<TitanModel>();
    const int64_t missing = titan->MaxEnergy() - titan->GetTitanCurEnergy();
    if (missing == 0) return cdText->SetText(Word("UI.TitanEnergyCD1"));
    endTime = titan->TitanData()->lastRecoverTime + missing * TitanModel::TitanEnergyRefreshTime();
    OvrenTimeManager::Instance()->AddListener(this);
}

void TitanDetailUIInfo::OvrenUpdate(float) {
    const int64_t left = endTime - OvrenUtils::GetCurrentSeverTime();
    if (left >= 0) return cdText->SetText(Word("UI.TitanEnergyCD", {TitanModel::TitanEnergyRefreshTime() / 60, left}));
    cdText->SetText(Word("UI.TitanEnergyCD1"));
    OvrenTimeManager::Instance()->RemoveListener(this);
}

void TitanDetailUIInfo::InitEquipmentAttr() {
    TitanModel::Lines lines;
    for (const auto& [id, value] : Model<TitanModel>()->GetTitanEquipAttr())
        if (const auto effect = EffectManager::Instance()->GetDataByID(id))
            lines.push_back({Word(effect->GetName()), Model<EffectModel>()->GetEffectValueForType(id, value), ""});
    ShowTitanAttributes(equipTrans, lines);
}

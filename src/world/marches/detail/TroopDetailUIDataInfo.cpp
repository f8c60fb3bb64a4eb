#include "world/marches/detail/TroopDetailUIDataInfo.h"

#include "city/bag/BuffModel.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "hero/roster/CommonHeroItem.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "world/features/RaderModel.h"
#include "world/marches/detail/SeenArmy.h"

BIND(RaderBuffCell, Desc, Data)
BIND(TroopDetailUIDataInfo, heroItems, titanCell, titanText, powerText, soldierCountText, buffDesc, soldierContent,
     buffContent)

void RaderBuffCell::ChangeData(int, const Value& item) {
    const auto buff = item.As<buffdetailInfo>();
    const auto effect = EffectManager::Instance()->GetDataByID(buff.EffectID);
    Desc->SetText(effect ? LocalizationMgr::GetTextForKey(effect->GetName()) : "");
    Data->SetText(effect ? Model<EffectModel>()->GetEffectValueForType(buff.EffectID, buff.EffectValue) : "");
}

void TroopDetailUIDataInfo::InitUIData(const Values& parameters) {
    RadarMarchWindow::InitUIData(parameters);
    descText->SetText(Describe());
    Ask("Main_prs_Red", {this, &TroopDetailUIDataInfo::RedarArmyDetils});
}

std::string TroopDetailUIDataInfo::Describe() const {
    const auto against = [this](std::string_view key) {
        return LocalizationMgr::GetTextForKey(key, {RaderModel::AttackType(*raderInfo)});
    };
    switch (static_cast<RaderType>(raderInfo->raderType)) {
        case RaderType::Attack: return against("UI.AttackRaid");
        case RaderType::Detect: return against("UI.SpyRaid");
        case RaderType::Mass: return against("UI.MassAttackRaid");
        case RaderType::Transport: return LocalizationMgr::GetTextForKey("UI.TransportRaid");
        case RaderType::Support: return LocalizationMgr::GetTextForKey("UI.EntrustRaid");
    }
    return "";
}

void TroopDetailUIDataInfo::RedarArmyDetils(const Msg::RebarArmyInfo& answer) {
    const Msg::MarchDetail& army = *answer.army;
    SeenArmy::ShowHeroes(army, heroItems);
    SeenArmy::ShowTitan(army, RaderModel::GetRadarLevel() >= SeenArmy::kRadarSeesComingTitans, titanCell, *titanText);
    powerText->SetText(OvrenUtils::GetStrForNumber(army.pow));
    soldierCountText->SetText(OvrenUtils::GetStrForNumber(army.SoldierCount));
    soldierContent->SetActive(!army.Soldiers.empty());
    OvrenUtils::AddItems(army.Soldiers, soldierContent, soldierCells_, "TroopUnit2_cell");
    SeenArmy::ShowBuffs(army, *buffDesc, buffContent, buffCells_);
    StartCountdown();
}

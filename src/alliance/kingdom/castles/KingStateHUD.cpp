/*
 * Fills the label over a castle from its map record, and counts down on the clock's ticks.
 * InitData decides about the flag and hands over to UpdateData, which stores the record, rewrites
 * both texts and joins the clock. Disabling the label leaves the clock, and enabling it joins
 * again.
 */
#include "alliance/kingdom/castles/KingStateHUD.h"

#include "alliance/kingdom/CastleLooks.h"
#include "core/OvrenUtils.h"
#include "core/extensions/CommonExtensions.h"
#include "gds/MapBuildingType.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

BIND(KingStateHUD, nameText, timerText, kingFlagGo)

void KingStateHUD::InitData(const Ref<Msg::WorldNodeData>& data) {
    NodeData = data;
    CommonExtensions::SetActiveOnce(kingFlagGo,
                                    OvrenUtils::GetGameDataTypeById(data->type) != GameDataType::World_State);
    UpdateData(data);
}

void KingStateHUD::UpdateData(const Ref<Msg::WorldNodeData>& data) {
    BaseHUD::UpdateData(data);
    // Must precede the calls below, which read NodeData; SetBarracksName and SetStateHUD do so
    // without a null check.
    NodeData = data;
    SetBarracksName();  // shows the alliance that now holds the castle, because it may have changed
    SetStateHUD();
    JoinTick();
}

void KingStateHUD::EnableHUD(bool bEnable) {
    BaseHUD::EnableHUD(bEnable);
    if (bEnable) return JoinTick();
    if (const auto& clock = OvrenTimeManager::Instance()) clock->RemoveListener(this);
}

void KingStateHUD::JoinTick() {
    // A label enabled before InitData has no record yet and joins later, through UpdateData.
    // BattleState_Battle doesn't start the ticks.
    if (NodeData && NodeData->state != CastleRules::BattleState_Battle) OvrenTimeManager::Instance()->AddListener(this);
}

void KingStateHUD::OvrenUpdate(float) {
    if (NodeData) SetStateHUD();
}

void KingStateHUD::SetBarracksName() {
    if (!NodeData->allianceShortName.empty())
        return nameText->SetText(OvrenUtils::GetStringWithSpecialColor(
                                     OvrenUtils::CovrtToALlName(NodeData->allianceShortName, ""), "ff9000") +
                                 NodeData->allianceName);
    const auto mapbuildType = WorldDataManager::Instance()->GetMapBuildingTypeByType(NodeData->type);
    nameText->SetText(mapbuildType ? Word(mapbuildType->GetKey()) : "");
}

void KingStateHUD::SetStateHUD() { timerText->SetText(CastleLooks::PhaseText(*NodeData)); }

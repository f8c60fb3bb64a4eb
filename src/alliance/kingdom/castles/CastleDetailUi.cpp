/*
 * Keeps the window of one castle in step with the server. A subclass calls Follow, which stores
 * the id and sends a request; the event Update_CastleDetail then leads through CastleDetail to
 * ShowProtect, which writes the title and calls the subclass's ShowHolder. After that, OvrenUpdate
 * refreshes the countdown and asks again once the phase's time is up. Follow has to come before
 * Row, because Row looks up the stored id.
 */
#include "alliance/kingdom/castles/CastleDetailUi.h"

#include "alliance/kingdom/CastleLooks.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/nodes/WorldNodeCacheManager.h"

BIND(CastleDetailUi, titleText, stateText, icoImage, armyCountText, armyPowerText, OnBattleLog, OnShowPlayerDetail)

void CastleDetailUi::Follow(int id) {
    castleId = id;
    AddEventHandler(EventName::Update_CastleDetail, &CastleDetailUi::CastleDetail);
    // Taken before the subscription, so that FollowNode has a record to compare with and a change
    // elsewhere on the map causes no second request.
    node_ = Node();
    WorldNodeCacheManager::Instance()->onChanged.Add(this, &CastleDetailUi::FollowNode);
    Model<PlanetBattleModel>()->RequestCastleDetailInfo(castleId);
}

Ref<Msg::WorldNodeData> CastleDetailUi::Node() const {
    const auto castle = Row();
    return castle ? WorldNodeCacheManager::Instance()->GetServerNodeData(CastleLooks::TileOf(*castle)) : nullptr;
}

// Fetches the details again if the castle changes on the map, for example its holder: the server doesn't push them.
void CastleDetailUi::FollowNode() {
    const auto node = Node();
    // Records are compared by value, so an equal copy is no change. If the node drops out of the
    // cache, node_ keeps the old record, and a node that returns unchanged causes no request.
    if (!node || (node_ && *node == *node_)) return;
    node_ = node;
    Model<PlanetBattleModel>()->RequestCastleDetailInfo(castleId);
}

Ref<Ovren::GDS::CastleDefense> CastleDetailUi::Row() const {
    return WorldDataManager::Instance()->GetCastleDefense(castleId);
}

void CastleDetailUi::ShowModel(const Ref<Ovren::GDS::MapBuildingType>& kind) {
    if (kind) UIManager::ShowWorldModel(kind->GetModel(), AssetManager::Art_WorldBuilding_Path, kind->GetLength());
}

// Shows this castle's details if they have arrived. The event doesn't say which castle it is about.
void CastleDetailUi::CastleDetail() {
    castleDetail = Model<PlanetBattleModel>()->GetCastleDetail(castleId);
    if (castleDetail) ShowProtect();
}

void CastleDetailUi::ShowProtect() {
    ShowRule(false);
    ShowHolder();
    if (CastleRules::IsKnown(castleDetail->state)) OvrenTimeManager::Instance()->AddListener(this);
}

void CastleDetailUi::OvrenUpdate(float) {
    if (castleDetail) ShowRule(true);
}

// `IsUpdate` is false when an answer has just arrived: a phase that is already over must not
// trigger another request from there. Example: with `time` 5000 and server time 4910, TitleFor
// gets 90; at 5000 `left` is 0, and a tick requests new details instead of writing the title.
void CastleDetailUi::ShowRule(bool IsUpdate) {
    if (castleDetail->state == CastleRules::BattleState_Battle) return titleText->SetText(Word("UI.Contest"));
    const auto left = static_cast<int>(castleDetail->time - OvrenUtils::GetCurrentSeverTime());
    if (left < 1 && IsUpdate) return Model<PlanetBattleModel>()->RequestCastleDetailInfo(castleId);
    if (CastleRules::IsKnown(castleDetail->state)) titleText->SetText(TitleFor(left));
}

// ShowRule handles BattleState_Battle itself, so the default here stands for the remaining known
// phases.
std::string CastleDetailUi::TitleFor(int seconds) const {
    const std::string time = OvrenUtils::GetHoursString(seconds, true, false);
    switch (castleDetail->state) {
        case CastleRules::BattleState_Battle_Occupy: return Word("UI.ContestOccupyTime", {time});
        case CastleRules::BattleState_Occupy: return Word("UI.ResidualProtectionTime", {time});
        default: return Word("UI.StarWarsOpeningTime", {time});
    }
}

void CastleDetailUi::ShowGarrison() {
    stateText->SetText(Word("UI.Chaos"));
    RoleModel::SetHeadImage(icoImage, RoleModel::DefaultNPCHeadIcon);
    const auto castle = Row();
    // Without a table row, both army texts keep what they showed before.
    if (!castle) return;
    const auto garrison = CastleRules::StrengthOf(CastleRules::GarrisonOf(*castle));
    armyCountText->SetText(Word("UI.ChaosArmy", {garrison.size}));
    armyPowerText->SetText(Word("UI.ChaosArmyPower", {garrison.power}));
}

void CastleDetailUi::ShowLeader() {
    const auto& leader = castleDetail->leader;
    if (!leader) return;
    RoleModel::SetHeadImage(icoImage, leader->headId);
    stateText->SetText(CastleLooks::NameOfHolder(leader->allianceShortName, leader->name));
}

void CastleDetailUi::ShowLeaderAlone() {
    ShowLeader();
    // ShowGarrison may have filled these two texts in an earlier phase.
    armyCountText->SetText("");
    armyPowerText->SetText("");
}

void CastleDetailUi::OnBattleLog() { UIManager::OpenMenuUI(UIName::UI_PlanetBattleLog, {castleId}); }

void CastleDetailUi::OnShowPlayerDetail() {
    if (castleDetail && castleDetail->leader)
        UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {castleDetail->leader->uid});
}

void CastleDetailUi::OnDestroy() {
    UIManager::DestroyWorldModel();
    BaseUI::OnDestroy();
}

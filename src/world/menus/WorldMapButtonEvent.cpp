/*
 * Keeps a table from button ids to closures and runs the closure of a pressed button. Add wraps a
 * method so that its target, the tapped node or line, is looked up at the moment of the press;
 * without that target the method isn't called. Methods without a parameter find what they need
 * themselves, for example through worldItem->CurClickGrid or the march that MapCityMenuManager
 * follows. The constructor fills the table, but many actions go through worldItem, so InitModel
 * has to run after Init and before the first press.
 */
#include "world/menus/WorldMapButtonEvent.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceModel.h"
#include "alliance/territory/windows/TerritoryScreens.h"
#include "app/SceneName.h"
#include "city/scene/BlockButtonId.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "protocol/RouteName.h"
#include "rules/TerritoryRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/marches/DisbandItem.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/menus/MapButtonId.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueue.h"

namespace {

// The first value goes to SetBaseType, the second to OpenAllianceController. They are equal but
// independent, so one can change without the other.
constexpr int kCitySide = 2, kPageOfTerritory = 2;

// An empty name means that the kind has no detail window, and ShowNodeDetail then opens nothing. A
// new kind of node with such a window needs a case here.
std::string_view DetailWindowOf(GameDataType kind) {
    switch (kind) {
        case GameDataType::Resource: return UIName::UI_GatherDetail;
        case GameDataType::World_Monster: return UIName::UI_MonsterDetail;
        case GameDataType::World_Monster_Boss: return UIName::UI_BossDetail;
        case GameDataType::World_SuperResource: return UIName::UI_SuperGatherDetail;
        case GameDataType::World_GroupBoss_Smaller:
        case GameDataType::World_GroupBoss: return UIName::UI_BossGroupDetail;
        default: return {};
    }
}

}  // namespace

// Filling the table needs no model yet, because the closures store the object and read worldItem
// when they run.
WorldMapButtonEvent::WorldMapButtonEvent() { InitEvent(); }

// Init sets worldItem to null, so this has to be called after it, before a button or
// ShowNodeDetail uses the model.
void WorldMapButtonEvent::InitModel() { worldItem = Model<WorldItemModel>(); }

// Uses find because operator[] would insert an empty function for an unknown id, and calling that
// throws.
void WorldMapButtonEvent::InvokeButtonEvent(int id) {
    if (const auto found = buttonEvent.find(id); found != buttonEvent.end()) found->second();
}

// ---- The action of each button ----

template <class Operation>
void WorldMapButtonEvent::Add(std::initializer_list<int> ids, Operation operation) {
    // Each id gets its own closure with a copy of the operation. Adding an id a second time
    // replaces its earlier action.
    for (const int id : ids)
        buttonEvent[id] = [this, operation] {
            // The parameters of the operation choose the branch at compile time: MoveCity takes
            // none and runs without a check, Gather takes a node, MoveToStart takes a line. An
            // operation with other parameters ends up in the last branch and doesn't compile.
            if constexpr (std::is_invocable_v<Operation, WorldMapButtonEvent*>) {
                std::invoke(operation, this);
            } else if constexpr (std::is_invocable_v<Operation, WorldMapButtonEvent*, const Node&>) {
                // Looked up here and not in Add, because Add runs once, from the constructor,
                // while the tapped node changes with each tap.
                if (const Node node = TappedNode()) std::invoke(operation, this, node);
            } else if (const Line road = MapCityMenuManager::Instance()->FollowMarchLine) {
                // OnMapButtonClick sets FollowMarchLine to null, but after the action, so the line
                // is still there when this runs.
                std::invoke(operation, this, road);
            }
        };
}

// An id must appear in one group only, since the groups added last would replace the action set
// here. The methods are private, so their addresses have to be taken inside the class.
void WorldMapButtonEvent::InitEvent() {
    using Event = WorldMapButtonEvent;
    Add({MapButtonId::MoveHere}, &Event::MoveCity);
    Add({MapButtonId::PlaceBeacon}, &Event::PutTerritoryBeacon);
    Add({MapButtonId::Territory}, &Event::ShowTerritory);
    Add({MapButtonId::TroopInfo}, &Event::ShowTroop);
    Add({MapButtonId::SpeedUp}, &Event::MarchSpeedUp);
    Add({MapButtonId::Recall}, &Event::MarchRetreat);
    Add({MapButtonId::Disband}, &Event::DisbandRally);
    Add({MapButtonId::PlayerInfo}, &Event::ShowPlayer);
    Add({MapButtonId::Rally}, &Event::PreToRallyPoint);
    Add({MapButtonId::Scout}, &Event::ShowScoutMsg);
    Add({MapButtonId::Attack}, &Event::Occupy);
    Add({MapButtonId::Buffs}, &Event::ShowCityBuff);
    Add({MapButtonId::EnterCity}, &Event::EnterCity);
    Add({MapButtonId::Reinforce}, &Event::Garrisoning);
    Add({MapButtonId::Transport}, &Event::Transport);
    // Three buttons with one action. They differ in when the menu offers them: MapBuildTypeBinary
    // treats Gather specially if the player already has a march there.
    Add({MapButtonId::GatherForAlliance, MapButtonId::GatherFree, MapButtonId::Gather}, &Event::Gather);
    Add({MapButtonId::Details}, &Event::ShowNodeDetail);
    Add({MapButtonId::BuildingInfo}, &Event::ShowAllianceBuildMsg);
    Add({MapButtonId::BuildingGarrison}, &Event::ShowGarrison);
    AddKingOperate();
    AddStateOperate();
    AddMarchingLineOperate();
}

// The buttons of castles have ids of their own, so that their rows can have other conditions, but
// most share their actions with the ordinary buttons. CastleAttack and CastleTake both start a
// march of type Battle through Occupy.
void WorldMapButtonEvent::AddKingOperate() {
    using Event = WorldMapButtonEvent;
    Add({MapButtonId::CastleOffices}, &Event::ShowOffice);
    Add({MapButtonId::CastleInfo}, &Event::ShowKingDetail);
    Add({MapButtonId::CastleAttack, MapButtonId::CastleTake}, &Event::Occupy);
    Add({MapButtonId::CastleReinforce}, &Event::Garrisoning);
    Add({MapButtonId::CastleGarrison}, &Event::ShowGarrison);
    Add({MapButtonId::CastleScout}, &Event::ShowScoutMsg);
    Add({MapButtonId::CastleRights}, &Event::ShowProtectorRight);
    Add({MapButtonId::CastleRally}, &Event::PreToRallyPoint);
}

// Attacking and rallying go through OccupyState and RallyToState, which first check that the
// player may fight there. Scouting and reinforcing use the ordinary actions without that check.
void WorldMapButtonEvent::AddStateOperate() {
    using Event = WorldMapButtonEvent;
    Add({MapButtonId::StateInfo}, &Event::ShowStateInfo);
    Add({MapButtonId::StateAttack, MapButtonId::StateTake}, &Event::OccupyState);
    Add({MapButtonId::StateReinforce}, &Event::Garrisoning);
    Add({MapButtonId::StateGarrison}, &Event::ShowGarrison);
    Add({MapButtonId::StateScout}, &Event::ShowScoutMsg);
    Add({MapButtonId::StateRally}, &Event::RallyToState);
    Add({MapButtonId::StateApply}, &Event::ShowApply);
}

void WorldMapButtonEvent::AddMarchingLineOperate() {
    Add({MapButtonId::LineStart}, &WorldMapButtonEvent::MoveToStart);
    Add({MapButtonId::LineMarch}, &WorldMapButtonEvent::MoveToMarching);
    Add({MapButtonId::LineEnd}, &WorldMapButtonEvent::MoveToEnd);
}

// Null if there is no entity on the tapped tile or if the entity has no node data. Callers need to
// check just the one result.
Ref<Msg::WorldNodeData> WorldMapButtonEvent::TappedNode() const {
    const auto entity = worldItem->GetMapNodeDataByCurGrid();
    return entity ? entity->NodeData() : nullptr;
}

// Also called by WorldMapManager::ShowMapButton if no menu can be opened for a node, so it can't
// rely on a button having been pressed.
void WorldMapButtonEvent::ShowNodeDetail() {
    if (!worldItem->CurClickGrid) return;
    // Reads the node from the cache by its grid, while TappedNode goes through the entity on the
    // map.
    const auto node = WorldNodeCacheManager::Instance()->GetServerNodeData(*worldItem->CurClickGrid);
    if (!node) return;
    const std::string_view window = DetailWindowOf(OvrenUtils::GetGameDataTypeById(node->type));
    if (!window.empty()) UIManager::OpenMenuUI(window, {node});
}

// ---- An empty tile ----

void WorldMapButtonEvent::MoveCity() {
    // Without records the placing starts at once. Otherwise it starts when the player confirms, so
    // cancelling changes nothing.
    if (worldItem->GetRecords().empty()) return OnSureToMoveCity();
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.TransferTips"), 0},
                                  [] { Instance()->OnSureToMoveCity(); });
}

// Starts the choice of a new place but doesn't move the city itself. That is left to the second
// callback, which hands the chosen x and y to OnMoveCity.
void WorldMapButtonEvent::OnSureToMoveCity() {
    MapEffectManager& effects = *MapEffectManager::Instance();
    effects.EditorHelp.SetCallBack([](int key) { return WorldNodeCacheManager::Instance()->MapNodeData(key); },
                                   [](int x, int y) { Model<WorldItemModel>()->OnMoveCity(x, y); });
    // The callbacks and the base are set before ShowMoveCity, so that the editor has them when it
    // is shown.
    effects.EditorHelp.SetBaseType(worldItem->CurClickGrid, kCitySide, CityEditorHelper::kOwnCity);
    effects.ShowMoveCity(/*bLaterOpen=*/false);
    effects.ClearClickEffect();
}

void WorldMapButtonEvent::ShowTerritory() {
    Model<AllianceModel>()->OpenAllianceController(kPageOfTerritory, 0);
    ChooseTileForAlliance();
}

void WorldMapButtonEvent::PutTerritoryBeacon() {
    // This is a named object so that it lives until the end of the function and covers the request
    // below. A temporary would be gone before the request starts.
    const FetchNowOrFail now;
    // Once the buildings are known, the tile is handed over, then the permission is checked, then
    // the window opens. If the check fails, the tile stays selected and the click effect is
    // already cleared.
    Model<AllianceModel>()->GetAllianceBuilding([] {
        Instance()->ChooseTileForAlliance();
        if (TerritoryScreens::MayPlaceBeacon())
            UIManager::OpenPopupByName(UIName::UI_AlliancePlacingBulding_win,
                                       {LeagueBuildingManager::Instance()->GetDataByID(TerritoryRules::kBeacon)});
    });
}

void WorldMapButtonEvent::ChooseTileForAlliance() const {
    Model<AllianceModel>()->SetSelectMapGrid(worldItem->CurClickGrid);
    MapEffectManager::Instance()->ClearClickEffect();
}

// ---- A march of the player's ----

std::string WorldMapButtonEvent::GetSelfMarchId() const {
    // A followed march takes precedence over the tapped node. If neither leads to a march, the
    // result is an empty string, which MarchRetreat tests for.
    if (const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget()) return troop->Road->marchId;
    const Node node = TappedNode();
    const auto record = node ? worldItem->GetSelfWorldMarchRecord(*node->point) : nullptr;
    return record ? record->id : "";
}

void WorldMapButtonEvent::ShowTroop() {
    const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget();
    if (!troop) return OvrenDebug::LogWarning("no exist queue!!!");
    // The id and both times come from the same line, so they describe the same march.
    worldItem->OnGetTroopDetailWithTime(troop->Road->marchId, troop->Road->startTime, troop->Road->endTime);
}

void WorldMapButtonEvent::MarchSpeedUp() {
    WorldDataManager::Instance()->InitMarchSpeedUp(GetSelfMarchId(), MarchSpeed_Item_Marching);
}

// The state of the march decides. In state March the retreat goes through InitMarchSpeedUp with
// the retreat kind of item; in state Occupy it is requested directly. In other states, or without
// a record, nothing happens.
void WorldMapButtonEvent::MarchRetreat() {
    const std::string id = GetSelfMarchId();
    const auto record = id.empty() ? nullptr : worldItem->GetSelfWorldMarchRecord(id);
    if (!record) return;
    if (record->march_state == Msg::MarchState::March)
        return WorldDataManager::Instance()->InitMarchSpeedUp(id, MarchSpeed_Item_Retreat);
    if (record->march_state != Msg::MarchState::Occupy) return;
    // Calling back troops that stand still costs nothing. WorldItemModel::OnMarchRetreat can't be used here, because
    // its request always contains an item to pay with.
    const auto answered = [](const Msg::S2CWorldMarch& answer) {
        // An error code of 0 means success, which needs no message here.
        if (answer.errorCode != 0) OvrenUtils::ErrorCodeShow(answer.errorCode);
    };
    SendUnlessPending<Msg::S2CWorldMarch>(
        {RouteName::WorldMarchRetreat, Msg::C2SWorldMarchRetreat{.marchId = id, .item = MakeRef<Msg::ItemData>()}},
        answered,
        /*isBlock=*/false);
}

// Works on the followed march alone and, unlike GetSelfMarchId, doesn't fall back to the tapped
// node.
void WorldMapButtonEvent::DisbandRally() {
    if (const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget()) OnDisband(troop->Road->marchId);
}

// Without a suitable item nothing is asked or sent. The closure copies marchId, because the
// reference may no longer be valid when the player answers.
void WorldMapButtonEvent::OnDisband(const std::string& marchId) {
    if (const auto item = DisbandItem::Find())
        item->AskToUse([marchId] { Model<WorldItemModel>()->OnRallyDisband(marchId); });
}

// ---- The player's city ----

void WorldMapButtonEvent::ShowCityBuff() { UIManager::OpenMenuUI(UIName::UI_CityBuff, {BlockButtonId::Buffs}); }

void WorldMapButtonEvent::EnterCity() {
    // LevelWorld is handed over as a function and isn't called here.
    UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld);
}

// ---- Actions on nodes of others ----

void WorldMapButtonEvent::ShowPlayer(const Node& node) {
    UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {node->userId});
}

void WorldMapButtonEvent::ShowScoutMsg(const Node& node) { worldItem->OnScoutPlayer(*node->point); }

// Serves the ordinary and the castle buttons directly, and StateAttack and StateTake through
// OccupyState.
void WorldMapButtonEvent::Occupy(const Node& node) { ShowNodeMarch(Msg::MarchType::Battle, node); }

void WorldMapButtonEvent::Gather(const Node& node) { ShowNodeMarch(Msg::MarchType::Collect, node); }

// Attacking and gathering differ only in the march type that is passed on here.
void WorldMapButtonEvent::ShowNodeMarch(Msg::MarchType marchType, const Node& node) {
    WorldMarchContainer::OnOpenWorldMarch({marchType, node});
}

// The first check that fails ends the attempt, so the player sees one message at most from these
// steps. IsRally is told to show its own tips, an existing rally gets a notice here, and a failing
// IsEmptyTroop gets none from this method.
void WorldMapButtonEvent::PreToRallyPoint(const Node& node) {
    if (!WorldMarchContainer::IsRally(/*showTips=*/true)) return;
    if (worldItem->IsAlreadRally()) return UIManager::ShowNoticeByLangueKey("Rally.AlreadyExist");
    if (worldItem->IsEmptyTroop()) WorldMarchContainer::OnRally(node);
}

// The same call as in ShowGarrison. The flag joint makes the difference: true to add troops, false
// to look at those already there.
void WorldMapButtonEvent::Garrisoning(const Node& node) {
    worldItem->GetGarrisonDetail(node->point, /*joint=*/true, /*jUpdate=*/false);
}

void WorldMapButtonEvent::ShowGarrison(const Node& node) {
    worldItem->GetGarrisonDetail(node->point, /*joint=*/false, /*jUpdate=*/false);
}

void WorldMapButtonEvent::Transport(const Node& node) { UIManager::OpenMenuUI(UIName::UI_Transport, {node}); }

void WorldMapButtonEvent::ShowAllianceBuildMsg(const Node& node) {
    const FetchNowOrFail now;
    // The node is captured by value, because the parameter refers to a local variable of the
    // closure in Add, which is gone if the answer comes later.
    Model<AllianceModel>()->GetAllianceBuilding([node] {
        UIManager::OpenPopupByName(
            UIName::UI_AllianceBuildingDetail_win,
            {LeagueBuildingManager::Instance()->GetDataByID(node->cid), node->point, node->allianceId});
    });
}

// ---- Castles and the capitals of states ----

void WorldMapButtonEvent::ShowOffice() {
    // The window opens right after this call and doesn't wait for a callback, unlike the one in
    // ShowProtectorRight.
    Model<PlanetBattleModel>()->GetCastOfficeInfo(0);
    UIManager::OpenMenuUI(UIName::UI_PublicOffice);
}

void WorldMapButtonEvent::ShowProtectorRight() {
    const FetchNowOrFail now;
    // The plus sign turns the lambda into a plain function pointer. That works only as long as the
    // lambda captures nothing.
    Model<PlanetBattleModel>()->GetCastleProtectorRight(+[] { UIManager::OpenMenuUI(UIName::UI_KingsRight); });
}

void WorldMapButtonEvent::ShowKingDetail(const Node& node) {
    // The window for World_King takes no arguments. Other kinds share a window that has to be told
    // which node it shows.
    if (OvrenUtils::GetGameDataTypeById(node->type) == GameDataType::World_King)
        UIManager::OpenMenuUI(UIName::UI_PlanetFief);
    else
        UIManager::OpenMenuUI(UIName::UI_StarDefenseBase, {node});
}

void WorldMapButtonEvent::ShowStateInfo(const Node& node) {
    UIManager::OpenMenuUI(UIName::UI_StateCapitalInfo, {node});
}

// Takes no node parameter, so it checks the grid and the cached node itself, as ShowNodeDetail
// does.
void WorldMapButtonEvent::ShowApply() {
    if (!worldItem->CurClickGrid) return;
    if (const auto node = WorldNodeCacheManager::Instance()->GetServerNodeData(*worldItem->CurClickGrid))
        UIManager::OpenMenuUI(UIName::UI_StateCapitalDetail, {node->cid});
}

// The check comes first, so the march window doesn't open for a state where the player may not
// fight.
void WorldMapButtonEvent::OccupyState(const Node& node) {
    if (MayFightForState()) Occupy(node);
}

void WorldMapButtonEvent::RallyToState(const Node& node) {
    if (MayFightForState()) PreToRallyPoint(node);
}

// Relies on the details that ShowMapButtonWithDetail fetches before it opens the menu of a state.
// Missing details count as a refusal. It shows a notice when it returns false, so call it in
// answer to a press and not to decide whether to offer a button.
bool WorldMapButtonEvent::MayFightForState() const {
    if (worldItem->WorldGetDetail && worldItem->WorldGetDetail->canBattle) return true;
    UIManager::ShowNoticeByLangueKey("UI.StateNotApplied");
    return false;
}

// ---- The line of a march ----

void WorldMapButtonEvent::MoveToStart(const Line& road) {
    WorldMapManager::Instance()->ShowMapButtonByPoint(*road->fromPoint, /*justMoveTo=*/false);
}

// Passes the whole line, since a moving troop has no fixed point like fromPoint or toPoint.
void WorldMapButtonEvent::MoveToMarching(const Line& road) { WorldMapManager::Instance()->AutoFollowTroop(road); }

void WorldMapButtonEvent::MoveToEnd(const Line& road) {
    WorldMapManager::Instance()->ShowMapButtonByPoint(*road->toPoint, /*justMoveTo=*/false);
}

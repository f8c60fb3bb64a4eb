/*
 * Receives the server's pushes and hands them to the parts of the game they change.
 * InitAddServerMsgHandler must run first, because it connects the messages with their methods.
 * Handlers for nodes, territory and march updates do nothing outside the world map, while others,
 * such as those for alliance buildings and notices, work in any game mode. Changes to a node also
 * refresh an open menu or deposit window that shows it. KickByServer ends the session, except
 * during the tutorial or before the windows exist.
 */
#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "alliance/territory/map/AllianceTileManager.h"
#include "app/App.h"
#include "city/screen/City.h"
#include "city/screen/FeastUI.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "engine/Engine.h"
#include "events/activities/ActivityModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/SlideTipManager.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/WorldRoadManager.h"

namespace {

// The values of ShowTip::type that lead to a notice; ShowWorldTip ignores others.
enum WorldTip { kTransportArrived = 1, kRallyDisbanded = 2 };
constexpr int kKickedByOtherDevice = 1, kKickedByServer = 2;

// Returns whether the player is on the world map. If not, pushes about its contents are ignored, because each visit
// fetches them again.
bool IsInWorld() { return App::GetGameMode() == GameMode::World; }

}  // namespace

// Only the method is passed, so its parameter type is what tells which message it handles. A new
// push needs a method with that message as its parameter and a line here.
void WorldItemModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&WorldItemModel::WorldNodeUpdate);
    RegisterWebSocketHandler(&WorldItemModel::WorldNodeDelete);
    RegisterWebSocketHandler(&WorldItemModel::BoundaryUpdate);
    RegisterWebSocketHandler(&WorldItemModel::BoundaryDelete);
    RegisterWebSocketHandler(&WorldItemModel::SoldierListInfo);
    RegisterWebSocketHandler(&WorldItemModel::WorldMarchBattle);
    RegisterWebSocketHandler(&WorldItemModel::WorldMarchWin);
    RegisterWebSocketHandler(&WorldItemModel::WorldMarchUpdate);
    RegisterWebSocketHandler(&WorldItemModel::WorldMarchDel);
    RegisterWebSocketHandler(&WorldItemModel::MarchExteriorUpdate);
    RegisterWebSocketHandler(&WorldItemModel::MarchRecordUpdate);
    RegisterWebSocketHandler(&WorldItemModel::DelSelfMarchRecord);
    RegisterWebSocketHandler(&WorldItemModel::ShowWorldTip);
    RegisterWebSocketHandler(&WorldItemModel::RandomMoveCity);
    RegisterWebSocketHandler(&WorldItemModel::AllianceBuilding);
    RegisterWebSocketHandler(&WorldItemModel::AddAllianceBuilding);
    RegisterWebSocketHandler(&WorldItemModel::DeleteAllianceBuilding);
    RegisterWebSocketHandler(&WorldItemModel::KickByServer);
    RegisterWebSocketHandler(&WorldItemModel::UpdateMonsterLev);
    // Handles the same message type as the answer to OnRequestMarchRecord, so the server can also
    // replace the whole list unasked.
    RegisterWebSocketHandler(&WorldItemModel::OnPushMarchRecord);
    // The flag is read once, when the handlers are registered; switching it on later doesn't add
    // this handler.
    if (App::OpenDebugTools) RegisterWebSocketHandler(&WorldItemModel::GetBattleSoldierInfo);
}

// ---- Nodes ----

// Returns the properties of a node that an open menu shows, or that decide which buttons it offers.
static auto SituationOf(const Msg::WorldNodeData& node) {
    // The tuple holds references to the node's fields, not copies, so it must be compared while
    // both nodes still exist and before either is changed.
    return std::tie(node.userId, node.name, node.allianceId, node.allianceShortName, node.state, node.timeLeft);
}

void WorldItemModel::WorldNodeUpdate(const Msg::PushWorldNodeUpdate& push) {
    if (!IsInWorld()) return;
    OvrenDebug::Log("WorldNodeUpdate:" + Msg::ToString(push));
    const MapCityMenuManager& menu = *MapCityMenuManager::Instance();
    // Null if no menu is open, which also makes `isOutOfDate` false below.
    const auto shown = menu.IsShowMenu() ? menu.MenuNodeData() : nullptr;
    // Compared before the cache is updated, because afterwards the menu's node might already hold
    // the new values. If the node changes owner, the userId differs and the menu is shown again; a
    // change outside SituationOf leaves the menu as it is.
    const bool isOutOfDate =
        shown && *shown->point == *push.node->point && SituationOf(*shown) != SituationOf(*push.node);
    WorldNodeCacheManager& nodes = *WorldNodeCacheManager::Instance();
    nodes.UpdateOvrenEntity(push.node, push.isCityMove);
    RefreshDetailOf(*push.node->point);
    // The entity is looked up after the update, so the menu is built from the new data. If the
    // tile has no entity, the menu isn't shown again.
    if (const auto entity = isOutOfDate ? nodes.GetOvrenEntity(*push.node->point) : nullptr)
        WorldMapManager::Instance()->ShowNodeMapButton(entity, /*bClickMap=*/false);
}

void WorldItemModel::WorldNodeDelete(const Msg::WorldNodeDel& push) {
    if (!IsInWorld()) return;
    OvrenDebug::Log("WorldNodeDelete:" + Msg::ToString(push));
    // Lets the cache tell a defeated node from one that is removed for another reason.
    const bool isBeaten = push.Reason == Msg::WorldObjDelReason::Dead;
    WorldNodeCacheManager::Instance()->DeleteWorldNode(*push.point, isBeaten);
    // The deposit may be the one whose window is open; fetching again brings the window in line
    // with the server.
    RefreshDetailOf(*push.point);
}

// Fetches the details again if the window of this deposit is open, because marches of other players also come and
// leave.
void WorldItemModel::RefreshDetailOf(const Msg::WPoint& point) {
    const bool isShown =
        UIManager::IsHasBaseUi(UIName::UI_GatherDetail) || UIManager::IsHasBaseUi(UIName::UI_SuperGatherDetail);
    // SetGetWorldDetail gets the tile that is already stored, so it doesn't blank the record, and
    // the window keeps its contents until the answer arrives.
    if (isShown && WorldGetDetail && WorldGetDetail->point && *WorldGetDetail->point == point)
        SetGetWorldDetail(point.x, point.y);
}

void WorldItemModel::RandomMoveCity(const Msg::RandMoveCity& push) {
    // There may be no camera controller, for instance away from the map; the push then has no
    // effect here.
    if (const auto camera = WorldCameraController::Instance()) camera->MoveCameraWithFocus(*push.point);
}

// Stored in any game mode, so the levels are already known when the player next opens the map.
void WorldItemModel::UpdateMonsterLev(const Msg::MonsterLvInfo& push) {
    WorldDataManager::Instance()->MonsterServerLev = push.monsterMaxLv;
    WorldDataManager::Instance()->BossServerLev = push.bossMaxLv;
}

// ---- Territory ----

void WorldItemModel::BoundaryUpdate(const Msg::UpdateAllianceTerritory& push) {
    if (IsInWorld()) AllianceBoundaryManager::Instance()->UpdateAllianceTerritory(push);
}

void WorldItemModel::BoundaryDelete(const Msg::DelAllianceTerritory& push) {
    if (IsInWorld()) AllianceBoundaryManager::Instance()->DeleteAllianceTerritory(push);
}

void WorldItemModel::AllianceBuilding(const Msg::AllianceMapBuildingList& push) {
    // The push holds the complete list. Without clearing first, buildings that are no longer in it
    // would stay on the map.
    AllianceTileManager::Instance()->Clear();
    AllianceTileManager::Instance()->AllianceTiles(push);
}

void WorldItemModel::AddAllianceBuilding(const Msg::AddAllianceMapBuilding& push) {
    AllianceTileManager::Instance()->UpdateAllianceBuilding(push);
}

void WorldItemModel::DeleteAllianceBuilding(const Msg::DeleteAllianceMapBuilding& push) {
    // Calls the same function name as for an added building; the type of the message makes the
    // difference.
    AllianceTileManager::Instance()->UpdateAllianceBuilding(push);
}

// ---- Marches on the map ----

void WorldItemModel::WorldMarchBattle(const Msg::PushWorldMarchBattleStart& push) {
    // Not tied to the world map: the road manager is told about the battle in any game mode.
    OvrenDebug::Log("WorldMarchBattle:" + push.marchid);
    WorldRoadManager::Instance()->MarchStartBattle(push.marchid);
}

void WorldItemModel::WorldMarchWin(const Ref<Msg::PushWorldMarchBattle>& push) {
    // Shown for each of these pushes. What follows applies only to results for which
    // Feast::OfVictory returns something.
    SlideTipManager::Instance()->ShowSlideTip(push);
    const auto feast = Feast::OfVictory(*push);
    if (!feast) return;
    Model<PlayerInfoModel>()->AddGuideToStack(*feast);
    // A moment later, while the fight is still in view, or as soon as the player has closed all windows.
    if (const auto mainScreen = OvrenTaskManager::GetCity()) mainScreen->ExpectHints();
}

void WorldItemModel::WorldMarchUpdate(const Msg::PushWorldMarch& push) {
    if (!IsInWorld()) return;
    OvrenDebug::Log("WorldMarchUpdate:" + Msg::ToString(push));
    // Uses the model's public entry for roads, so pushed marches take the same way as other
    // callers' marches.
    MarchRoadUpdate(push.road);
}

void WorldItemModel::WorldMarchDel(const Msg::PushWorldMarchDel& push) {
    WorldRoadManager::Instance()->DeleteMarchRoad(push.marchids);
}

void WorldItemModel::MarchExteriorUpdate(const Ref<Msg::MarchExterior>& push) {
    if (IsInWorld()) WorldRoadManager::Instance()->UpdateMarchTroop(push, /*IsInit=*/false);
}

// Writes the soldiers of a battle to the log as one line, with a bracketed group for each stack.
// An effect with key 5 and value 20 appears as [5:20]. Registered only with the debug tools.
void WorldItemModel::GetBattleSoldierInfo(const Msg::BattleSoldierInfo& push) {
    if (!IsInWorld()) return;
    std::string line = "[ MarchId:" + push.marchId + " , info: [ ";
    for (const auto& stack : push.info) {
        line += fmt::format("[ Id:{}, Count:{}, Attack:{}, Defence:{}, Hp:{}, Camp:{}, Effect: [ ", stack->id,
                            stack->count, stack->attack, stack->defence, stack->hp, stack->camp);
        for (const auto& [key, value] : stack->effect) line += fmt::format("[{}:{}]", key, value);
        line += " ] ],";
    }
    // Logged as errors although nothing has failed; this is plain output for debugging.
    OvrenDebug::LogError(">>> GetBattleSoldierInfo <<<");
    OvrenDebug::LogError(line + " ]");
}

// ---- Notices ----

void WorldItemModel::ShowWorldTip(const Msg::ShowTip& push) {
    if (push.type == kRallyDisbanded) UIManager::ShowNoticeByLangueKey("TipsDissolution1");
    if (push.type == kTransportArrived) UIManager::ShowNoticeByLangueKey("Tips.TransportMaterials");
}

// Closes the connection and shows the reason: the account is in use on another device, or the server has removed all
// players. The player can then only quit the game. If the server removes all players during the tutorial, only a notice
// appears.
void WorldItemModel::KickByServer(const Msg::KickPlayer& kick) {
    OvrenNetworkManager& network = *OvrenNetworkManager::Instance();
    // Set before anything else, so the mark is there on each way out of this function, including
    // the early returns.
    network.IsKick = true;
    // Without a UI manager no popup can be shown, so the reason is passed on as an event, and the
    // connection isn't closed here.
    if (!UIManager::Instance()) return OvrenEventManager::SendMessage(EventName::KickPlayer, kick.type);
    const auto player = Model<PlayerInfoModel>();
    // This return comes before CloseNetWork, so the tutorial goes on with its connection. Being
    // replaced by another device isn't exempt: type 1 leads to the popup even in the tutorial.
    if (kick.type == kKickedByServer && player && (player->GetFTE() || GuideManager::IsInNewPlayerGuide()))
        return Model<ActivityModel>()->ShowFtueServerUnderWay();
    // Any type other than 1 gets the second text, including values that have no constant here.
    const std::string reason =
        LocalizationMgr::GetTextForKey(kick.type == kKickedByOtherDevice ? "Kickplayer_1" : "Kickplayer_2");
    // The popup can't be closed, which leaves its button as the way on, and that quits the game.
    UIManager::OpenConfirmPopupUI(
        {reason, 0, LocalizationMgr::GetTextForKey("Btn.SignOut")}, [] { Engine::Current().Quit(); }, {},
        /*canClose=*/false);
    network.CloseNetWork();
    // Comes last: once the connection is closed, no answer will arrive to end a wait, and a
    // blocking overlay could keep the player from the popup's button.
    network.HideBlockUI();
}

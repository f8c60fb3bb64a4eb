/*
 * Turns taps and jump requests on the world map into camera moves and menus. A tap goes through
 * OnWorldNodeClick, which tries the node on the tile, then the player's own march to that tile,
 * then the bare tile. A jump first tries what is already loaded; if that fails, ShowOnceKnown
 * fetches the nodes around the tile and runs the same attempt again. The camera holds the followed
 * march and MapCityMenuManager holds the menu, so following must end before a new menu opens,
 * because ending it hides the menu.
 */
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/MapRules.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/huds/BaseHUD.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueue.h"
#include "world/roads/WorldRoadManager.h"

namespace {

// Kinds whose tile gets the select effect when the camera jumps there without opening a menu.
bool IsPointedOut(GameDataType kind) {
    return kind == GameDataType::World_Monster || kind == GameDataType::World_GroupBoss_Smaller ||
           kind == GameDataType::World_GroupBoss;
}

}  // namespace

// The followed object need not have a MarchingQueue, so the component is checked before it is told
// that the camera has left it. If nothing is followed, the function returns before it touches the
// menu, so a menu opened for a tile stays open.
bool WorldMapManager::CancleFollowTarget() {
    const auto camera = WorldCameraController::Instance();
    if (!camera->IsFollowTarget()) return false;
    if (const auto troop = camera->GetFollowTarget()->GetComponent<MarchingQueue>()) troop->SetGazedByCamera(false);
    camera->SetFollowTarget(nullptr);
    // Closes the menu even if a window hides it, because the object of its troop will be used again for another march.
    MapCityMenuManager& menu = *MapCityMenuManager::Instance();
    if (menu.IsShowMenu() || menu.FollowQueueTarget()) menu.HideMenu();
    return true;
}

// A tap that ends the following is used up by that, and the player must tap again to open a menu.
// CancleFollowTarget is evaluated first, so it also runs in editor mode.
bool WorldMapManager::EnabledShowButton() {
    if (!CancleFollowTarget() && !WorldCameraController::Instance()->IsEditorMode) return true;
    MapEffectManager::Instance()->ClearClickEffect();
    return false;
}

// ---- Taps ----

void WorldMapManager::OnClickTiledMap(const Value& tile) { OnWorldNodeClick(*tile.As<Ref<Msg::WPoint>>()); }

void WorldMapManager::OnWorldNodeClick(const Msg::WPoint& point) {
    if (!EnabledShowButton()) return;
    // Must be set before ShowMapButton() below, which gets no tile as an argument.
    worldItem->CurClickGrid = Msg::Clone(point);
    MapCityMenuManager& menu = *MapCityMenuManager::Instance();
    menu.setFollowGrid(point, MapCityMenuManager::kBareTile);
    if (const auto entity = WorldNodeCacheManager::Instance()->GetOvrenEntity(point)) {
        menu.HideMenu();  // closes the open menu, because its buttons would now act on the new tile
        // Outside levels A1 and A5 no menu opens for a node; the tap goes to its simple HUD, if it
        // has one.
        if (IsViewLevel1())
            ShowNodeMapButton(entity, /*bClickMap=*/false);
        else if (const auto hud = entity->GetSimpleHud())
            hud->FocusToTarget();
        return MapEffectManager::Instance()->ClearClickEffect();
    }
    // The target of a march may have a server id, but a tapped tile has none. So the march is searched for with and
    // without the id.
    auto march = worldItem->GetSelfWorldMarchRecord(point);
    if (!march)
        march = worldItem->GetSelfWorldMarchRecord(
            Msg::WPoint{.serverId = MapGridManager::DefaultServerId, .x = point.x, .y = point.y});
    if (const auto troop = march ? WorldRoadManager::Instance()->GetMarchingQueue(march->id) : nullptr) {
        ShowQueueMapButton(troop, /*Click=*/true);
        return;
    }
    // While a menu is open, a tap on bare ground only closes it; the next tap opens the menu of
    // the tile.
    if (menu.IsShowMenu()) return menu.HideMenu();
    ShowMapButton();
    MapEffectManager::Instance()->ShowClickEffect(point);
}

void WorldMapManager::ShowNodeMapButton(const Handle<OvrenComponent>& entity, bool bClickMap) {
    const auto node = entity->NodeData();
    if (!node) return;
    if (!bClickMap) MapEffectManager::Instance()->ClearClickEffect();
    if (node->type == MapRules::City) StartRoutine(OvrenLocalEventLogManager::RecordFPS("worldFPS"));
    ShowMapButtonWithDetail(node, /*bClickNode=*/true);
}

// ---- Jumps ----

void WorldMapManager::ShowMapButtonByPoint(const Msg::WPoint& point, bool justMoveTo, bool jumpsAhead) {
    // If TellWithoutConnection returns true, nothing is fetched and the camera stays. The lambda
    // below copies `point`, because the caller's object may be gone when the response arrives.
    if (ShowMapButtonByNodePoint(point, justMoveTo) || TellWithoutConnection()) return;
    if (jumpsAhead) WorldCameraController::Instance()->MoveCameraDirect(point);
    StartRoutine(ShowOnceKnown(point, [=, this] { return ShowMapButtonByNodePoint(point, justMoveTo); }));
}

// `tile` and `show` are taken by value, because the routine can go on after its caller has
// returned. While OnMsgWorldGet returns false, the request is repeated every 0.1 seconds; `show`
// runs only from the response.
Routine WorldMapManager::ShowOnceKnown(Msg::WPoint tile, std::function<bool()> show) {
    const auto showAgain = [=, this](const Ref<Msg::WPoint>&) {
        if (show()) return;
        // The fetched nodes have replaced those around the camera. If the camera hasn't moved to the tile, the nodes
        // around the camera must be fetched again.
        IsViewLevel1() ? OnTiledMapCenterChange() : AskForView();
    };
    while (!worldItem->OnMsgWorldGet(tile.x, tile.y, {this, showAgain}, kCloseServerLevel))
        co_await Seconds(kAskAgainAfter);
}

bool WorldMapManager::ShowMapButtonByNodePoint(const Msg::WPoint& point, bool justMoveTo) {
    WorldNodeCacheManager& cache = *WorldNodeCacheManager::Instance();
    const auto entity = cache.GetOvrenEntity(point);
    // The data of the object on the map comes first. The cache's server data serves tiles that
    // have no object, or one without data.
    const auto node = entity && entity->NodeData() ? entity->NodeData() : cache.GetServerNodeData(point);
    if (!node) {
        OvrenDebug::LogWarning(fmt::format("{}...{}", point.x, point.y));
        return false;
    }
    WorldCameraController::Instance()->MoveCameraWithFocus(point);
    // Has to run before the menu is opened below: if a march was followed, this call would hide
    // the new menu.
    CancleFollowTarget();
    if (!justMoveTo) {
        ShowMapButtonWithDetail(node, /*bClickNode=*/false);
    } else if (IsPointedOut(OvrenUtils::GetGameDataTypeById(node->type))) {
        cache.ShowSelectEffect(point);
    }
    return true;
}

// ---- Marches ----

void WorldMapManager::FollowTroop(const Handle<MarchingQueue>& troop) {
    const auto camera = WorldCameraController::Instance();
    // If this troop is already followed, its menu must stay open, so nothing is cancelled. If
    // nothing is followed, CancleFollowTarget returns at once.
    if (camera->GetFollowTarget().Get() != &troop->Owner()) CancleFollowTarget();
    camera->SetFollowTargetWithFocus(&troop->Owner());
    troop->SetGazedByCamera(true);
    // The selection is now a march, so no tile may count as tapped any longer.
    worldItem->CurClickGrid = nullptr;
}

bool WorldMapManager::ShowQueueMapButton(const Handle<MarchingQueue>& troop, bool Click) {
    FollowTroop(troop);
    ShowMapButton(troop, /*bClickDir=*/true);
    if (Click) MapEffectManager::Instance()->ClearClickEffect();
    return true;
}

// Asks for the march's existing object first, and has one created only if there is none. If that
// fails too, the camera and the followed target stay as they were, and the empty result lets
// AutoFollowTroop fetch the surroundings.
Handle<MarchingQueue> WorldMapManager::JumpToTroop(const std::string& marchId) {
    auto troop = WorldRoadManager::Instance()->GetMarchingQueue(marchId);
    if (!troop) troop = WorldRoadManager::Instance()->CreateQueueForce(marchId);
    if (!troop) return nullptr;
    WorldCameraController::Instance()->MoveCameraDirect(troop->Owner().Position(), /*interruptCurrentTween=*/true);
    FollowTroop(troop);
    return troop;
}

bool WorldMapManager::ShowMapButtonByTroop(const Ref<Msg::MarchRecord>& record) {
    if (!record) return false;
    // In these two states the node at the target is shown in place of the troop, so `toPoint` must
    // be set.
    if (record->march_state == Msg::MarchState::Occupy || record->march_state == Msg::MarchState::Wait)
        return ShowMapButtonByNodePoint(*record->toPoint, /*justMoveTo=*/false);
    // A march in state Follow is shown through its captain's march: a record with id "7" and
    // captainMarchId "3" leads the camera to march "3".
    const auto troop =
        JumpToTroop(record->march_state == Msg::MarchState::Follow ? record->captainMarchId : record->id);
    // While GetFTE() is true the menu stays closed, but the result is still true, so
    // AutoFollowTroop runs its callback and doesn't fetch.
    if (troop && !Model<PlayerInfoModel>()->GetFTE()) ShowMapButton(troop, /*bClickDir=*/false);
    return bool(troop);
}

bool WorldMapManager::ShowMapButtonByRoadData(const Ref<Msg::MarchRoad>& road) {
    const auto troop = road ? JumpToTroop(road->marchId) : nullptr;
    if (troop) ShowMapButton(troop, /*bClickDir=*/false);
    return bool(troop);
}

void WorldMapManager::AutoFollowTroop(const Ref<Msg::MarchRecord>& record, const Msg::WPoint& tile,
                                      Delegate<void()> callback) {
    // Tried at once, and again after the nodes have been fetched. `callback` runs only after a
    // success, so it isn't called for an empty record or for a march that is still not found.
    const auto show = [=, this] {
        const bool isShown = ShowMapButtonByTroop(record);
        if (isShown) callback();
        return isShown;
    };
    if (record && !show()) StartRoutine(ShowOnceKnown(tile, show));
}

void WorldMapManager::AutoFollowTroop(const Ref<Msg::MarchRoad>& road) {
    if (!road || ShowMapButtonByRoadData(road)) return;
    // The covered share of the way gives the tile to fetch around. A march from (10, 20) to (50,
    // 40) that starts at 1000 and ends at 1100 has covered 0.25 at 1025, which gives (20, 25). The
    // lower bound of 1 prevents a division by zero when start and end are equal.
    const float covered = static_cast<float>(OvrenUtils::GetCurrentSeverTime() - road->startTime) /
                          static_cast<float>(std::max<int64_t>(road->endTime - road->startTime, 1));
    const Vector3 tile = Lerp(Vector3(road->fromPoint->x, road->fromPoint->y, 0),
                              Vector3(road->toPoint->x, road->toPoint->y, 0), covered);
    StartRoutine(ShowOnceKnown({.x = static_cast<int>(tile.x), .y = static_cast<int>(tile.y)},
                               [=, this] { return ShowMapButtonByRoadData(road); }));
}

/*
 * Sends the map's requests and passes on the answers: views of the map, searches for a target,
 * scouting, and the notice that the player leaves. A view's answer goes through UpdateMapData,
 * which hands it to the boundary, node and road managers and keeps it as LastWorldGet for the next
 * comparison. A search tries the deposit of the gathering task first and a normal target
 * otherwise; both answers end in ShowFound. Answers arrive later, so the callbacks that touch the
 * map look it up again.
 */
#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/CollectPoint.h"
#include "gds/ServerConfig.h"
#include "net/ServerRequests.h"
#include "protocol/RouteName.h"
#include "rules/DropType.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/WorldRoadManager.h"

namespace {

constexpr double kViewInterval = 0.1;  // minimum number of seconds between two requests while the camera moves
constexpr int kFirstFarView = 2;
// Targets of the map's search, as requests number them: one higher than QuickFindType does. kFindMoney: deposits of
// diamonds; kFindBeforeResources: bosses, which the four resources follow.
constexpr int kFindMoney = 7, kFindBeforeResources = 2;

// Returns the first row, in the table's order, that fits both kind and level, or null if none
// does.
Ref<Ovren::GDS::CollectPoint> FirstCollectPoint(int kind, int level) {
    for (const auto& [id, row] : CollectPointManager::Instance()->GetAllDataDict())
        if (row->GetDropId() == kind && row->GetLevel() == level) return row;
    return nullptr;
}

// The point is read only if the error code is 0; any other code just shows its message. Without
// `bQuickChoose` the map merely moves to the point.
void ShowFound(const auto& answer, bool bQuickChoose, bool jumpsAhead) {
    if (answer.errorCode != 0) return OvrenUtils::ErrorCodeShow(answer.errorCode);
    if (const auto world = WorldMapManager::Instance())
        world->ShowMapButtonByPoint(*answer.point, /*justMoveTo=*/!bQuickChoose, jumpsAhead);
}

}  // namespace

// Returns false if no request was sent; `callback` then never runs. The interval applies only
// while the camera moves by itself or focuses, and a refused call doesn't restart it: after a
// request at 5.00 s, a call at 5.06 s is refused and one at 5.12 s is sent.
bool WorldItemModel::OnMsgWorldGet(int gridX, int gridY, Delegate<void(const Ref<Msg::WPoint>&)> callback,
                                   int viewLev) {
    const auto camera = WorldCameraController::Instance();
    const bool isMoving = camera && (camera->IsAutoMove() || camera->IsFocusActive());
    if (isMoving && lastRequestTime && Clock::GameTime() - *lastRequestTime < kViewInterval) return false;
    lastRequestTime = Clock::GameTime();
    OvrenDebug::Log(fmt::format("gridX:{} gridY:{}", gridX, gridY));
    // The player doesn't wait for this answer. Otherwise it would cancel a button that is pressed meanwhile.
    const OvrenNetworkManager::InBackground nobodyWaits;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::WorldGet, Msg::C2SWorldGet{.point = TileAt(gridX, gridY), .viewLv = viewLev},
        [this, callback, viewLev](const Ref<Msg::S2CWorldGet>& view) {
            const auto world = WorldMapManager::Instance();
            if (!world) return;  // the player has left the map meanwhile
            const int current = world->GetCurViewLevel();
            // A far view is dropped if the view level has changed meanwhile: an answer for level 3
            // that arrives at level 2 would put the wrong data on the map. Levels below 2 are
            // accepted whatever the current level is.
            if (viewLev < kFirstFarView || viewLev == current) {
                WorldNodeCacheManager::Instance()->SetCacheData(viewLev, view);
                UpdateMapData(view);
            } else {
                OvrenDebug::LogWarning(
                    fmt::format("WorldItemInfo error by dif error!! between{}and {}", viewLev, current));
            }
            // Runs for a dropped view too, so the caller still learns that its request was
            // answered.
            callback(view->point);
        });
    return true;
}

void WorldItemModel::UpdateMapData(const Ref<Msg::S2CWorldGet>& worldGet) {
    // Needs the previous view beside the new one, so LastWorldGet may be replaced only after this
    // call.
    AllianceBoundaryManager::Instance()->CreateBoundary(LastWorldGet, worldGet);
    WorldNodeCacheManager::Instance()->CacheWorldNode(*worldGet);
    WorldRoadManager::Instance()->CreatePortalLine(*worldGet);
    LastWorldGet = worldGet;
}

void WorldItemModel::ClearData() {
    WorldNodeCacheManager::Instance()->Clear();
    WorldRoadManager::Instance()->Clear();
    AllianceBoundaryManager::Instance()->Clear();
    WorldGetDetail = nullptr;
}

Handle<OvrenComponent> WorldItemModel::GetMapNodeDataByCurGrid() const {
    return CurClickGrid ? WorldNodeCacheManager::Instance()->GetOvrenEntity(*CurClickGrid) : nullptr;
}

void WorldItemModel::MarchRoadUpdate(const Ref<Msg::MarchRoad>& road) {
    WorldRoadManager::Instance()->UpdateMarchRoad(road);
}

void WorldItemModel::OnWorldLeave() {
    const auto showRefusal = [](const Msg::Result& answer) {
        if (answer.errorCode >= 1) OvrenUtils::ErrorCodeShow(answer.errorCode);
    };
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::WorldLevel, Msg::C2SWorldLevel{}, showRefusal);
}

// ---- Finding and scouting ----

void WorldItemModel::OnQuickFind(int type, int lev, bool bQuickChoose) {
    // If this returns true, a request for the task's deposit is already on its way, and a second
    // one could show another target.
    if (GetValue(type, lev, bQuickChoose)) return;
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::QuicklyFind, Msg::QuicklyFind{.level = lev, .type = type},
        [bQuickChoose](const Msg::QuicklyFindResult& answer) { ShowFound(answer, bQuickChoose, /*jumpsAhead=*/true); },
        /*isBlock=*/true);
}

// The task that teaches gathering uses its own deposit close to the city. If the player is searching for that deposit,
// fetches its place and returns true.
bool WorldItemModel::GetValue(int type, int lev, bool bQuickChoose) {
    if (!OvrenTaskManager::IsInGuide()) return false;
    // Types 3 to 6 give the kinds 1 to 4, and type 7, the diamonds, gives kind 0.
    const auto deposit = FirstCollectPoint(type == kFindMoney ? 0 : type - kFindBeforeResources, lev);
    if (!deposit || deposit->GetDropType() != ObjectTypeResource) return false;
    if (OvrenTaskManager::TaskId() != ServerConfigManager::Instance()->GetCollectionPointSpecialTreatmentID())
        return false;
    GetGuidCollectPoint(deposit->GetId(), bQuickChoose);
    return true;
}

void WorldItemModel::GetGuidCollectPoint(int id, bool bQuickChoose) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetGuidCollectPoint, Msg::GetGuidCollectPoint{.collectId = id},
        [bQuickChoose](const Msg::GuidCollectPointResult& answer) {
            ShowFound(answer, bQuickChoose, /*jumpsAhead=*/false);
        },
        /*isBlock=*/true);
}

void WorldItemModel::OnScoutPlayer(const Msg::WPoint& point) {
    if (IsScoutFull()) return UIManager::ShowNoticeByLangueKey("Tips.ScoutsQueueInsufficient");
    // Has to exist until the request below is made: without a connection, that request then fails
    // at once instead of waiting for one.
    const FetchNowOrFail now;
    const auto open = [](const Ref<Msg::S2CWorldScoutDetail>& answer) {
        // The node may have left the cache before the answer arrives; the window then stays
        // closed.
        const auto view = WorldNodeCacheManager::Instance()->GetOvrenEntity(*answer->point);
        const auto node = view ? view->NodeData() : nullptr;
        if (node) UIManager::OpenMenuUI(UIName::UI_WorldScout, {node, answer});
    };
    FetchFromServer<Msg::S2CWorldScoutDetail>(
        {RouteName::WorldMarchScout, Msg::C2SWorldScoutDetail{.point = Msg::Clone(point)}}, open, /*isBlock=*/false);
}

#include "world/roads/WorldRoadManager.h"

#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "gds/MarchingUnitNumber.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/roads/LineMeshDataManager.h"
#include "world/roads/MarchingQueue.h"
#include "world/roads/PortalLineEntity.h"

namespace {

// In tiles: lines are shown if they cross a block that is this close to the middle of the screen.
constexpr int kLineReach = 3;
constexpr int kFramesBetweenRangeChecks = 10;
constexpr float kLineTapReach = 5, kBattleSeconds = 10;

}  // namespace

void WorldRoadManager::Init() {
    Clear();
    visionCache.clear();
}

void WorldRoadManager::Listen() {
    OvrenEventManager::UnRegisterMessage(EventName::CenterChange, this, &WorldRoadManager::CenterPointUpdate);
    OvrenEventManager::RegisterMessage(EventName::CenterChange, this, &WorldRoadManager::CenterPointUpdate);
    OvrenUpdateManager::Instance()->AddListener(this);
}

Ref<MarchRoadData> WorldRoadManager::GetMarchRoad(const std::string& marchId) const {
    const auto found = cacheRoadData.find(marchId);
    return found != cacheRoadData.end() ? found->second : nullptr;
}

Handle<MarchingQueue> WorldRoadManager::GetMarchingQueue(const std::string& marchId) const {
    const auto record = GetMarchRoad(marchId);
    return record ? record->Queue : nullptr;
}

// ---- Updates from the server ----

void WorldRoadManager::CreatePortalLine(const Msg::S2CWorldGet& curData) {
    visionCache.clear();
    allianceLimit = otherLimit = 0;
    for (const auto& road : curData.roads)
        if (!LimitEventHelp(*road)) StoreRoad(road)->IsWorldGet = true;

    std::vector<std::string> lastMarchRoad;
    for (const auto& record : roadsInOrder)
        if (!std::exchange(record->IsWorldGet, false)) lastMarchRoad.push_back(record->Road()->marchId);
    for (const std::string& marchId : lastMarchRoad) DeleteMarchRoad(marchId);
    if (curData.point) CenterPointUpdate(curData.point);
}

bool WorldRoadManager::LimitEventHelp(const Msg::MarchRoad& road) {
    if (road.marchType != Msg::MarchType::AidEvent || IsSelfMarchRoad(road)) return false;
    if (road.roadType == Msg::MarchRoadType::MarchAlliance)
        return allianceLimit++ > ServerConfigManager::Instance()->GetAllyHelpDisplayLimit();
    return otherLimit++ > ServerConfigManager::Instance()->GetNonAllyHelpDisplayLimit();
}

bool WorldRoadManager::IsSelfMarchRoad(const Msg::MarchRoad& road) {
    const auto home = Model<PlayerInfoModel>()->GetPlayerInfo()->point;
    return *road.fromPoint == *home || *road.toPoint == *home;
}

Ref<MarchRoadData> WorldRoadManager::StoreRoad(const Ref<Msg::MarchRoad>& road) {
    auto& record = cacheRoadData[road->marchId];
    if (!record) roadsInOrder.push_back(record = MakeRef<MarchRoadData>());
    const auto followed = MapCityMenuManager::Instance()->FollowQueueTarget();
    const bool isFollowed = followed && followed->Road->marchId == road->marchId;
    const bool isNewer = record->Road() && *record->Road() != *road;
    const bool isNewLeg = isNewer && !record->UpdateMarchRoad(road);
    record->SetMarchRoad(road);
    if (isNewLeg && isFollowed) WorldMapManager::Instance()->ShowQueueMapButton(followed, /*Click=*/false);
    return record;
}

void WorldRoadManager::SetRoadVision(int vision, const std::string& marchId) { visionCache[vision].push_back(marchId); }

void WorldRoadManager::UpdateMarchRoad(const Ref<Msg::MarchRoad>& road) {
    if (road) GetMarchRoad(road->marchId) ? void(StoreRoad(road)) : AddMarchRoad(road);
}

void WorldRoadManager::AddMarchRoad(const Ref<Msg::MarchRoad>& road) {
    const auto record = StoreRoad(road);
    if (!WorldMapManager::Instance() || !record->InitPortalLine() || !record->PortalLine->RoadInVision()) return;
    record->InitQueue();
    RequestMarchQueue({road->marchId});
}

void WorldRoadManager::DeleteMarchRoad(const std::string& marchId) {
    const auto record = GetMarchRoad(marchId);
    if (!record) return;
    if (record->PortalLine) {
        LineMeshDataManager::Instance()->RemoveLineMesh(record->PortalLine);
        OvrenObjectPool::Recycle(record->PortalLine);
    }
    if (record->Queue) record->Queue->LateRecycle();
    std::erase(roadsInOrder, record);
    cacheRoadData.erase(marchId);
}

void WorldRoadManager::MarchStartBattle(const std::string& marchId) {
    if (const auto troop = GetMarchingQueue(marchId)) troop->StarBattle(kBattleSeconds);
}

void WorldRoadManager::UpdateMarchTroop(const Ref<Msg::MarchExterior>& marchExterior, bool IsInit) {
    if (const auto record = GetMarchRoad(marchExterior->marchId))
        IsInit ? record->InitExterior(marchExterior) : record->UpdateExterior(marchExterior);
}

void WorldRoadManager::Clear() {
    roadsInOrder.clear();
    cacheRoadData.clear();
}

// ---- Showing ----

void WorldRoadManager::CenterPointUpdate(const Value& point) {
    if (!WorldCameraController::Instance() || !WorldMapManager::Instance()) return;
    const auto center = point.As<Ref<Msg::WPoint>>();
    if (!center) return;
    std::set<int> blocks;
    for (int x = center->x - kLineReach; x <= center->x + kLineReach; ++x)
        for (int y = center->y - kLineReach; y <= center->y + kLineReach; ++y)
            blocks.insert(MapGridManager::GridPoint2ServerVision(x, y));
    for (const int block : blocks)
        for (const std::string& marchId : visionCache[block])
            if (const auto record = GetMarchRoad(marchId); record && !record->PortalLine) record->InitPortalLine();
}

void WorldRoadManager::OnUpdate() {
    if (Clock::FrameCount() % kFramesBetweenRangeChecks == 0) UpdateToRange();
    LineMeshDataManager::Instance()->OnUpdate();
}

void WorldRoadManager::UpdateToRange() {
    std::vector<std::string> newcomers;
    for (const auto& record : roadsInOrder) {
        if (record->Queue || !record->PortalLine || !record->PortalLine->RoadInVision()) continue;
        record->InitQueue();
        newcomers.push_back(record->Road()->marchId);
    }
    if (!newcomers.empty()) RequestMarchQueue(std::move(newcomers));
}

Handle<MarchingQueue> WorldRoadManager::CreateQueueForce(const std::string& marchId) {
    const auto record = GetMarchRoad(marchId);
    if (!record || record->Queue) return nullptr;
    record->InitQueue();
    if (!record->PortalLine) record->InitPortalLine();
    RequestMarchQueue({marchId});
    return record->Queue;
}

void WorldRoadManager::RequestMarchQueue(std::vector<std::string> marchIds) {
    const auto take = [this](const Ref<Msg::MarchExteriorS2C>& answer) {
        for (const auto& exterior : answer->marchs) UpdateMarchTroop(exterior, /*IsInit=*/true);
    };
    FetchFromServer<Msg::MarchExteriorS2C>(Msg::MarchExteriorC2S{.marchids = std::move(marchIds)}, {this, take},
                                           /*isBlock=*/false);
}

void WorldRoadManager::OnWorldViewLevelUpdate(ViewLevel level) {
    LineMeshDataManager& lines = *LineMeshDataManager::Instance();
    const auto widen = [&lines](int size, float tiling) {
        lines.ViewLevelSize = size;
        lines.SetTextureTiling(tiling);
    };
    switch (level) {
        case ViewLevel::A1:
        case ViewLevel::A5:
            if (lines.ViewLevelSize == 1) return;
            widen(1, 0.1f);
            break;
        case ViewLevel::A2: widen(2, 0.1f); break;
        case ViewLevel::A3: widen(6, 0.03f); break;
        case ViewLevel::A4: widen(8, 0.01f); break;
        case ViewLevel::None: break;
    }
    for (const auto& record : roadsInOrder)
        if (record->PortalLine) record->PortalLine->UpdateViewLevel();
}

bool WorldRoadManager::OnMapClick(Vector3 point) {
    for (const auto& record : roadsInOrder) {
        Vector3 foot;
        const bool isNear = record->GetClickDistance(point) <= kLineTapReach * kLineTapReach;
        if (!isNear || !record->GetClickPoint(point, foot)) continue;
        if (const auto world = WorldMapManager::Instance()) world->ShowMarchingLineButton(foot, record->Road());
        return true;
    }
    return false;
}

Ref<Ovren::GDS::MarchingUnitNumber> WorldRoadManager::GetMarchingUnitNumber(int id, int64_t totalNum) {
    for (const auto& [rowId, row] : MarchingUnitNumberManager::Instance()->GetAllDataDict())
        if (row->GetType() == id && row->GetSoldierMin() <= totalNum && totalNum <= row->GetSoldierMax()) return row;
    return nullptr;
}

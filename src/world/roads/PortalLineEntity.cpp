#include "world/roads/PortalLineEntity.h"

#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/MapBuildingType.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/roads/LineMeshDataManager.h"
#include "world/roads/MarchRoadData.h"

BIND(PortalLineEntity)

namespace {

constexpr Color LineTint(float red, float green, float blue) { return {red / 255, green / 255, blue / 255, 1}; }

Vector3 LineEndAt(const Msg::WPoint& tile, int nodeType) {
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeType);
    return kind && kind->GetLength() != 0 ? MarchRoadData::MiddleOf(tile, nodeType) : MapGridManager::Grid2Point(tile);
}

}  // namespace

void PortalLineEntity::InitData(const Ref<Msg::MarchRoad>& road) {
    Road = road;
    OvrenDebug::Log(fmt::format("From [{},{}] to [{},{}]", road->fromPoint->x, road->fromPoint->y, road->toPoint->x,
                                road->toPoint->y));
}

void PortalLineEntity::Show() {
    Owner().SetActive(true);
    CreateMesh(*Road->fromPoint, *Road->toPoint, Road->fromType, Road->toType);
}

void PortalLineEntity::Hide() { Owner().SetActive(false); }

void PortalLineEntity::CreateMesh(const Msg::WPoint& fromPoint, const Msg::WPoint& toPoint, int fromType, int toType) {
    StartPoint = LineEndAt(fromPoint, fromType);
    EndPoint = LineEndAt(toPoint, toType);
    LineMeshDataManager::Instance()->SetLineData(this, /*replace=*/true);
}

void PortalLineEntity::UpdateViewLevel() { LineMeshDataManager::Instance()->UpdateLineData(this); }

bool PortalLineEntity::RoadInVision() const {
    const float covered = static_cast<float>(OvrenUtils::GetCurrentSeverTime() - Road->startTime) /
                          static_cast<float>(std::max(Road->endTime - Road->startTime, 1));
    const Vector3 tile = Lerp(Vector3(Road->fromPoint->x, Road->fromPoint->y, 0),
                              Vector3(Road->toPoint->x, Road->toPoint->y, 0), covered);
    return MapGridManager::IsGridInRange(static_cast<int>(tile.x), static_cast<int>(tile.y));
}

Color PortalLineEntity::ChangeLineColor() const {
    switch (Road ? Road->roadType : Msg::MarchRoadType::MarchDefault) {
        case Msg::MarchRoadType::MarchSelf: return LineTint(247, 154, 98);
        case Msg::MarchRoadType::MarchAlliance: return LineTint(165, 248, 143);
        case Msg::MarchRoadType::MarchEnemy: return LineTint(242, 61, 61);
        default: return {};
    }
}

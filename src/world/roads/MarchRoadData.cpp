/*
 * Keeps the road of one march and passes its changes to the line and the troop, which come from
 * object pools and may both be absent. SetMarchRoad has to come first, since UpdateMarchRoad,
 * InitPortalLine and InitQueue read the stored road. The last two methods test a click against the
 * straight line between StartPoint and EndPoint, which are recalculated whenever the road is
 * replaced.
 */
#include "world/roads/MarchRoadData.h"

#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"
#include "gds/MapBuildingType.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/ground/WorldMapLayer.h"
#include "world/roads/MarchingQueue.h"
#include "world/roads/PortalLineEntity.h"
#include "world/roads/WorldRoadManager.h"

Vector3 MarchRoadData::MiddleOf(const Msg::WPoint& tile, int nodeType) {
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeType);
    // A type without a table row gets no offset, so the road then ends at the tile's own point.
    return MapGridManager::Grid2Point(tile) + (kind ? MapGridManager::GetServerOffset(kind->GetLength()) : Vector3(0));
}

void MarchRoadData::UpdatePoint() {
    StartPoint = MiddleOf(*road->fromPoint, road->fromType);
    EndPoint = MiddleOf(*road->toPoint, road->toType);
}

void MarchRoadData::SetMarchRoad(const Ref<Msg::MarchRoad>& newRoad) {
    road = newRoad;
    UpdatePoint();
    for (const int block : road->passViewBlockIds) WorldRoadManager::Instance()->SetRoadVision(block, road->marchId);
}

bool MarchRoadData::UpdateMarchRoad(const Ref<Msg::MarchRoad>& newRoad) {
    // Has to be compared before `road` is replaced. On the same leg the troop goes on from where
    // it is at a new speed; on another leg it is placed by the new road's times.
    const bool isSameLeg = *newRoad->toPoint == *road->toPoint && *newRoad->fromPoint == *road->fromPoint;
    road = newRoad;
    UpdatePoint();
    if (PortalLine) {
        PortalLine->InitData(road);
        PortalLine->Show();
    }
    if (Queue) isSameLeg ? Queue->OnSpeedUp(road) : Queue->UpdateQueueMarchRoad(road);
    return isSameLeg;
}

void MarchRoadData::InitExterior(const Ref<Msg::MarchExterior>& exterior) {
    Exterior = exterior;
    if (Queue) Queue->InitMarchDetail(exterior);
}

void MarchRoadData::UpdateExterior(const Ref<Msg::MarchExterior>& exterior) {
    Exterior = exterior;
    if (Queue) Queue->UpdateMarchDetail(exterior);
}

Handle<PortalLineEntity> MarchRoadData::InitPortalLine() {
    PortalLine = OvrenObjectPool::Spawn<PortalLineEntity>("PortalLine", "PortalLine/",
                                                          WorldMapManager::Instance()->PortalLineLayer);
    if (!PortalLine) return nullptr;
    PortalLine->InitData(road);
    PortalLine->Show();
    return PortalLine;
}

bool MarchRoadData::InitQueue() {
    Queue = OvrenObjectPool::Spawn<MarchingQueue>("MarchTroop", "Model/Unit/",
                                                  &WorldMapManager::Instance()->MarchLayer->Owner());
    if (!Queue) {
        OvrenDebug::Log("The template MarchTroop is missing");
        return false;
    }
    // Puts the troop in its place on the road before it becomes visible.
    Queue->InitQueue(road);
    Queue->Owner().SetActive(true);
    return true;
}

float MarchRoadData::GetClickDistance(Vector3 clickPoint) const {
    // The length of the cross product is the distance times the road's length. For a road from (0,
    // 0, 0) to (10, 0, 0) and a click at (3, 0, 4), the result is 1600 / 100 = 16, the square of
    // 4.
    const Vector3 way = EndPoint - StartPoint, across = glm::cross(clickPoint - StartPoint, way);
    return glm::dot(across, across) / glm::dot(way, way);
}

bool MarchRoadData::GetClickPoint(Vector3 clickPoint, Vector3& linePoint) const {
    const Vector3 way = EndPoint - StartPoint;
    // 0 at the start and 1 at the end: on a road from (0, 0, 0) to (10, 0, 0), a click at (3, 0,
    // 4) gives 0.3. A road without length gives NaN, which fails both comparisons, so `linePoint`
    // stays as it was.
    const float part = glm::dot(clickPoint - StartPoint, way) / glm::dot(way, way);
    const bool isBetween = part > 0 && part < 1;
    if (isBetween) linePoint = Lerp(StartPoint, EndPoint, part);
    return isBetween;
}

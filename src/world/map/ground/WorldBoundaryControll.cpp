/*
 * Keeps two rows of lights in step with the map's centre, one for each axis. After OnCreate
 * subscribes, each centre change is checked against both axes separately, so near a corner both
 * rows show. SetEffectVisible loads a row on its first call, even if it is to be hidden, and tries
 * again later if loading failed.
 */
#include "world/map/ground/WorldBoundaryControll.h"

#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/effects/MapEffectManager.h"

BIND(WorldBoundaryControll)

// In tiles: the distance between camera and map edge at which the row of lights appears, and half the length of the
// row.
static constexpr int kEdgeSeenFrom = 80, kHalfRow = 100;

void WorldBoundaryControll::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::CenterChange, this, &WorldBoundaryControll::OnMapCenterChange);
}

void WorldBoundaryControll::OnMapCenterChange(const Value& tile) {
    if (tile.Is<Ref<Msg::WPoint>>()) UpdateCenterPoint(*tile.As<Ref<Msg::WPoint>>());
}

void WorldBoundaryControll::UpdateCenterPoint(const Msg::WPoint& point) {
    const int size = MapGridManager::GetMapSize();
    for (const int across : {0, 1}) {
        glm::ivec2 tile(point.x, point.y);
        const bool isLow = tile[across] < kEdgeSeenFrom;
        const bool isHigh = tile[across] > size - kEdgeSeenFrom;
        SetEffectVisible(across, isLow || isHigh);
        if (!effectGO[across] || !(isLow || isHigh)) continue;
        // The limits stop the row's ends from passing the map's corners: for a centre at (30, 50),
        // the left row stands at (0, 100).
        tile = glm::clamp(tile, kHalfRow, size - kHalfRow);
        tile[across] = isLow ? 0 : size;
        // Grid2Point gives a tile's middle, so half a tile less is the corner, which lies on the
        // edge.
        effectGO[across]->SetPosition(MapGridManager::Grid2Point(tile.x, tile.y) -
                                      Vector3(MapGridManager::PixelGridW, 0, MapGridManager::PixelGridY) / 2.f);
    }
}

void WorldBoundaryControll::SetEffectVisible(int index, bool bVisible) {
    auto& lights = effectGO[index];
    if (!lights) {
        lights = MapEffectManager::Instance()->LoadUnder(&Owner(), "ef_Scene_WorldEdge",
                                                         AssetManager::Art_NormalEffect_Path);
        if (lights && index == 0) lights->SetLocalAngles({0, 90, 0});
    }
    if (lights) lights->SetActive(bVisible);
}

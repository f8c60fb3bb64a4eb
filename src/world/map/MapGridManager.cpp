#include "world/map/MapGridManager.h"

#include <glm/geometric.hpp>

#include "gds/MapArea.h"
#include "gds/ServerConfig.h"
#include "msg/dataModel.h"

namespace {

constexpr float kTile = 20;  // units of the scene

struct MapSize {
    int tiles;
    float offset;  // of its lower left corner in the scene
};
constexpr MapSize kSizes[] = {{1200, 0}, {800, 4000}, {500, 7000}};  // by their TileType
TileType current = TileType::TileType_Big;

const MapSize& Size() { return kSizes[static_cast<int>(current)]; }

struct Square {
    Vector2 min{0}, max{0};
    bool Holds(Vector2 point, int axis) const { return point[axis] >= min[axis] && point[axis] <= max[axis]; }
    bool Holds(Vector2 point) const { return Holds(point, 0) && Holds(point, 1); }
};

Square BlackLand() {
    constexpr int kAreasOfASize = 100;
    const auto& areas = ServerConfigManager::Instance()->GetBlackLandArea();
    const auto found = std::ranges::find_if(
        areas, [](const auto& area) { return area.size() >= 2 && area[0] == MapGridManager::GetMapSize(); });
    const int number = found == areas.end() ? 2 : (*found)[1] % kAreasOfASize;
    const auto area = MapAreaManager::Instance()->GetDataByID(number + static_cast<int>(current) * kAreasOfASize);
    if (!area || area->GetCenterXY().size() < 2) return {};
    const Vector2 center(area->GetCenterXY()[0], area->GetCenterXY()[1]), reach(area->GetOutsideRadius());
    return {center - reach, center + reach};
}

Vector2 PlaceOf(const Msg::WPoint& tile) { return {tile.x, tile.y}; }

}  // namespace

void MapGridManager::SetMapSizeByServer(int size) {
    for (int type = 0; const MapSize& known : kSizes) {
        if (known.tiles == size) current = static_cast<TileType>(type);
        ++type;
    }
}

int MapGridManager::GetMapSize() { return Size().tiles; }
TileType MapGridManager::CurTileType() { return current; }

Vector3 MapGridManager::Grid2Point(const Msg::WPoint& tile) {
    const Vector2 place = (PlaceOf(tile) + 0.5f) * kTile + Size().offset;
    return {place.x, 0, place.y};
}

Msg::WPoint MapGridManager::Point2Grid(Vector3 point) {
    const Vector2 place = (Vector2(point.x, point.z) - Size().offset) / kTile;
    return {.x = static_cast<int32_t>(place.x), .y = static_cast<int32_t>(place.y)};
}

int MapGridManager::GridPoint2Key(const Msg::WPoint& tile) {
    const int size = GetMapSize();
    const bool isInside = tile.x >= 0 && tile.x < size && tile.y >= 0 && tile.y < size;
    return isInside ? tile.y + tile.x * size : InValidGrid;
}

Msg::WPoint MapGridManager::Key2GridPoint(int key) { return {.x = key / GetMapSize(), .y = key % GetMapSize()}; }

// ---- Ways ----

float MapGridManager::Distance(const Msg::WPoint& from, const Msg::WPoint& to) {
    return glm::distance(PlaceOf(from), PlaceOf(to));
}

int MapGridManager::GetBlackRatio() { return ServerConfigManager::Instance()->GetBlackLandRatio(); }

float MapGridManager::GetBlackNode(const Msg::WPoint& from, const Msg::WPoint& to) {
    const Square land = BlackLand();
    const Vector2 start = PlaceOf(from), end = PlaceOf(to), way = end - start;
    std::vector<Vector2> ends;  // of the part that lies inside
    for (const Vector2 point : {start, end})
        if (land.Holds(point)) ends.push_back(point);
    // It goes in and out at whole tiles.
    const auto crossEdge = [&](int across, float edge) {
        const int along = 1 - across;
        if (way[across] == 0 || (edge - start[across]) * (edge - end[across]) > 0) return;
        Vector2 point(edge);
        point[along] = start[along] + std::floor((edge - start[across]) * way[along] / way[across]);
        if (land.Holds(point, along)) ends.push_back(point);
    };
    for (const int across : {1, 0})
        for (const Vector2 corner : {land.max, land.min}) crossEdge(across, corner[across]);
    return ends.size() < 2 ? 0 : glm::distance(ends[0], ends[1]);
}

/*
 * Converts between the ways to name a place on the world map: a tile's coordinates, its key, its
 * position in the scene and the block it belongs to. Keys and scene positions depend on the
 * current size, so those computed before a change of size don't fit afterwards. SetMapSize alone
 * changes it and then makes the camera, the tile map and the alliances' layers follow. The
 * functions about ways and segments are plain geometry.
 */
#include "world/map/MapGridManager.h"

#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "alliance/territory/map/AllianceTileManager.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "rules/MapRules.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"

namespace {

struct MapSize {
    int tiles;
    float offset;  // position of the map's lower left corner in the scene, the same along x and z
};
// The order must match TileType, whose value is the index here. If a tile is 20 units wide, the
// smaller maps lie in the middle of the largest: (1200 - 800) / 2 * 20 = 4000 and (1200 - 500) / 2
// * 20 = 7000.
constexpr MapSize kSizes[] = {{1200, 0}, {800, 4000}, {500, 7000}};  // side in tiles and `offset` of each TileType
constexpr int kNearCamera = 7;  // tiles; IsGridInRange counts tiles up to this distance from the middle of the screen
enum KeypadDirection { kKeypadDown = 2, kKeypadLeft = 4, kKeypadRight = 6, kKeypadUp = 8 };

TileType currentTileType = TileType::TileType_Big;

const MapSize& CurrentSize() { return kSizes[static_cast<int>(currentTileType)]; }

// Fills `keys` with the tiles around `key` up to `reach` tiles away, except those up to `inner` tiles away. If `inner`
// is below 0, no tile is left out.
void FillAround(int key, int inner, int reach, std::span<int> keys) {
    // Entries that no tile fills stay InValidGrid. Tiles outside the map take an entry with
    // InValidGrid, too, so a reader has to skip this value and not stop at it. The distance is the
    // larger of the two axes, which gives squares: `inner` 1 and `reach` 2 yield 25 - 9 = 16
    // entries. A shorter span ends the list early.
    MapGridManager::ClearArray(keys);
    const Msg::WPoint middle = MapGridManager::Key2GridPoint(key);
    auto next = keys.begin();
    for (int x = -reach; x <= reach; ++x)
        for (int y = -reach; y <= reach && next != keys.end(); ++y)
            if (std::max(std::abs(x), std::abs(y)) > inner)
                *next++ = MapGridManager::GridPoint2Key(middle.x + x, middle.y + y);
}

}  // namespace

// ---- The size ----

void MapGridManager::SetMapSizeByServer(int size) { SetMapSize(size); }

void MapGridManager::SetMapTileType(TileType type) {
    // The cast turns a negative value into a huge one, so one comparison rejects both ends.
    if (const auto index = static_cast<size_t>(type); index < std::size(kSizes)) SetMapSize(kSizes[index].tiles);
}

void MapGridManager::SetMapSize(int size) {
    const auto known = std::ranges::find(kSizes, size, &MapSize::tiles);
    // A size without a row in the table is ignored, and the current size doesn't trigger the
    // costly rebuild.
    if (known == std::end(kSizes) || size == GetMapSize()) return;
    // Changes before the others are told, so that they get answers for the new size from this
    // class.
    currentTileType = static_cast<TileType>(known - kSizes);
    if (const auto camera = WorldCameraController::Instance()) camera->InitOrginSpaceLimit();
    if (const auto world = WorldMapManager::Instance()) world->ResetTileMap();
    AllianceTileManager::Instance()->ReCreateTexture();
    AllianceBoundaryManager::Instance()->Clear();
}

int MapGridManager::GetMapSize() { return CurrentSize().tiles; }

TileType MapGridManager::CurTileType() { return currentTileType; }

// ---- Tiles in the scene ----

Vector3 MapGridManager::GetServerOffset(int width) { return width % 2 == 0 ? HalfGrid : Vector3(0); }

Vector3 MapGridManager::Grid2Point(int x, int y) {
    // The half aims at the centre of the tile. The ground lies in the plane of x and z, so the
    // tile's y becomes z.
    const Vector2 place = (Vector2(x, y) + 0.5f) * PixelGridW + CurrentSize().offset;
    return {place.x, 0, place.y};
}

Vector3 MapGridManager::Grid2Point(const Msg::WPoint& tile) { return Grid2Point(tile.x, tile.y); }

Vector3 MapGridManager::Grid2PointByKey(int key) { return Grid2Point(Key2GridPoint(key)); }

Msg::WPoint MapGridManager::Point2Grid(Vector3 point) {
    const Vector2 place = (Vector2(point.x, point.z) - CurrentSize().offset) / PixelGridW;
    // Cuts off the fraction, so a whole tile leads back to its coordinates: 12.5 gives 12. The
    // result isn't limited to the map.
    return {.x = static_cast<int32_t>(place.x), .y = static_cast<int32_t>(place.y)};
}

std::pair<Vector2, Vector2> MapGridManager::GetLineInScreen(const Msg::WPoint& from, const Msg::WPoint& to,
                                                            int fromWidth, int toWidth) {
    const auto middle = [](const Msg::WPoint& tile, int width) {
        // Width 0 stands for a bare tile. It needs its own case because GetServerOffset would
        // treat 0 as an even width and shift it.
        const Vector3 point = Grid2Point(tile) + (width == 0 ? Vector3(0) : GetServerOffset(width));
        return Vector2(point.x, point.z);
    };
    return {middle(from, fromWidth), middle(to, toWidth)};
}

// ---- Keys ----

int MapGridManager::GridPoint2Key(int x, int y) {
    const int size = GetMapSize();
    // On the map with 1200 tiles, (3, 5) has the key 3 * 1200 + 5 = 3605. Without the check, (3,
    // 1200) would get the key of (4, 0).
    return x >= 0 && x < size && y >= 0 && y < size ? y + x * size : InValidGrid;
}

int MapGridManager::GridPoint2Key(const Msg::WPoint& tile) { return GridPoint2Key(tile.x, tile.y); }

int MapGridManager::GridPoint2Key(const Ref<Msg::WPoint>& tile) { return tile ? GridPoint2Key(*tile) : -1; }

Msg::WPoint MapGridManager::Key2GridPoint(int key) {
    // A key may also contain a server, each of which takes size * size numbers. With 500 tiles,
    // 251502 is server 1, x = 1502 / 500 = 3 and y = 2. GridPoint2Key adds no server, so its keys
    // lead to server 0.
    const int size = GetMapSize(), tiles = size * size;
    return {.serverId = key / tiles, .x = key % tiles / size, .y = key % size};
}

std::vector<int> MapGridManager::GridPoint2Keys(int x, int y, int width, bool IsShow) {
    std::vector<int> keys;
    GridPoint2Keys(
        x, y, width, [&](int column, int row) { keys.push_back(GridPoint2Key(column, row)); }, IsShow);
    return keys;
}

void MapGridManager::GridPoint2Keys(int x, int y, int width, const std::function<void(int x, int y)>& visit,
                                    bool IsShow) {
    if (!visit) return;
    // Goes row by row, to the right of x, or to the left if IsShow is set. From (10, 20) with
    // width 2 it visits x 10 and 11 in the rows 20 and 21; with IsShow, x 10 and 9. Tiles outside
    // the map are visited, too.
    for (int row = 0; row < width; ++row)
        for (int step = 0; step < width; ++step) visit(IsShow ? x - step : x + step, y + row);
}

std::vector<int> MapGridManager::ServerdPoint2Keys(const Ref<Msg::WPoint>& tile, int width, bool IsShow) {
    if (!tile) return {};
    // With IsShow, the square lies around the tile. Width 3 gives 1, so it starts at x + 1 and y -
    // 1 and covers one tile on each side; width 2 gives 0 and covers x - 1 to x and y to y + 1.
    const int reach = (width + 1) / 2 - 1;
    return GridPoint2Keys(tile->x + reach, tile->y - reach, width, IsShow);
}

bool MapGridManager::GetRangeByKey(int key, int reach, std::span<int> keys) {
    if (reach == 0 || keys.empty()) return false;
    // An `inner` of -1 keeps the middle tile, so a reach of 1 yields 9 tiles.
    FillAround(key, -1, reach, keys);
    return true;
}

bool MapGridManager::GetRingByKey(int key, int inner, int reach, std::span<int> keys) {
    FillAround(key, inner, reach, keys);
    // Only tells whether there was room for keys; a ring with `inner` equal to `reach` has no
    // tiles but still returns true.
    return !keys.empty();
}

void MapGridManager::ClearArray(std::span<int> keys) { std::ranges::fill(keys, InValidGrid); }

int MapGridManager::KeyToward(int x, int y, int direction, int step) {
    // Directions follow the number keypad: 4 and 6 change x, 2 and 8 change y, and other numbers
    // leave the tile as it is. A step off the map gives InValidGrid.
    if (direction == kKeypadLeft || direction == kKeypadRight)
        return GridPoint2Key(KeyTowardWithDiv(x, direction, step), y);
    return GridPoint2Key(x, KeyTowardWithDiv(y, direction, step));
}

int MapGridManager::KeyToward(int key, int direction, int step) {
    const Msg::WPoint tile = Key2GridPoint(key);
    return KeyToward(tile.x, tile.y, direction, step);
}

int MapGridManager::KeyTowardWithDiv(int coordinate, int direction, int step) {
    if (direction == kKeypadDown || direction == kKeypadLeft) return coordinate - step;
    return direction == kKeypadRight || direction == kKeypadUp ? coordinate + step : coordinate;
}

// ---- Blocks ----

std::pair<int, int> MapGridManager::GridPoint2ServerVision(int x, int y, int scale) {
    return {x / (MapRules::kBlockWidth * scale), y / (MapRules::kBlockHeight * scale)};
}

int MapGridManager::GridPoint2ServerVision(int x, int y) { return MapRules::BlockOf(x, y); }

Msg::WPoint MapGridManager::GridPoint2ServerVisionPoint(int x, int y, int scale) {
    const auto [column, row] = GridPoint2ServerVision(x, y, scale);
    // Returns the middle of the tile's block. If blocks were 10 tiles wide, x = 47 at scale 2
    // would lie in column 2, whose middle is (2 * 10 + 5) * 2 = 50.
    return {.x = (column * MapRules::kBlockWidth + MapRules::kBlockWidth / 2) * scale,
            .y = (row * MapRules::kBlockHeight + MapRules::kBlockHeight / 2) * scale};
}

bool MapGridManager::IsInServerVision(const Msg::WPoint& tile, const Msg::WPoint& center, int scale) {
    return std::abs(tile.x - center.x) <= MapRules::kBlockWidth * scale &&
           std::abs(tile.y - center.y) <= MapRules::kBlockHeight * scale;
}

bool MapGridManager::IsGridInRange(int x, int y) {
    const auto& center = WorldCameraController::Instance()->CurCamerGrid();
    // Both axes are checked separately, so the range is a square of 15 by 15 tiles, corners
    // included.
    return std::abs(x - center->x) <= kNearCamera && std::abs(y - center->y) <= kNearCamera;
}

// ---- Ways ----

float MapGridManager::GetBlackNode(const Msg::WPoint& from, const Msg::WPoint& to) {
    const auto land = MapRules::BlackLand(GetMapSize());
    return land ? MapRules::LengthIn(*land, from, to) : 0;
}

int MapGridManager::GetBlackRatio() { return ServerConfigManager::Instance()->GetBlackLandRatio(); }

bool MapGridManager::ContainPoint(const Msg::WPoint& start, const Msg::WPoint& end, const Msg::WPoint& point) {
    // The border doesn't count as inside. `start` must be the corner with the smaller coordinates,
    // otherwise no point is inside.
    return start.x < point.x && point.x < end.x && start.y < point.y && point.y < end.y;
}

int64_t MapGridManager::IsLeftSideSegment(const Msg::WPoint& point, const Msg::WPoint& start, const Msg::WPoint& end) {
    // The sign of this cross product tells the side, and 0 means on the line. For the point (0, 1)
    // and the way from (0, 0) to (2, 0) it is 0 * -1 - 2 * -1 = 2, so left is positive.
    return int64_t{start.x - point.x} * (end.y - point.y) - int64_t{end.x - point.x} * (start.y - point.y);
}

bool MapGridManager::SegmentIntersects(const Msg::WPoint& start, const Msg::WPoint& end, const Msg::WPoint& otherStart,
                                       const Msg::WPoint& otherEnd) {
    // The ends of each segment must lie on different sides of the other; 0 counts, so a touching
    // end is enough. The products can exceed 32 bits, which is why the factors have 64.
    return IsLeftSideSegment(start, otherStart, otherEnd) * IsLeftSideSegment(end, otherStart, otherEnd) <= 0 &&
           IsLeftSideSegment(otherStart, start, end) * IsLeftSideSegment(otherEnd, start, end) <= 0;
}

bool MapGridManager::VerifyIntersection(std::vector<Vector2>& crossings, Vector2& first, Vector2& second) {
    if (crossings.size() != 2) return false;
    // Two equal crossings only touch the area at one point. The vector then keeps one of them, and
    // `first` and `second` stay unchanged.
    if (crossings[0] == crossings[1]) {
        crossings.pop_back();
        return false;
    }
    first = crossings[0];
    second = crossings[1];
    return true;
}

namespace WPoint_Extension {

float Distance(const Msg::WPoint& point, const Msg::WPoint& toPoint) { return MapRules::Distance(point, toPoint); }

float Distance(const Msg::WPoint& point, int tx, int ty) { return Distance(point, {.x = tx, .y = ty}); }

float DistanceSquare(const Msg::WPoint& point, int tx, int ty) {
    // Saves the root, so limits must be squared, too: (3, 4) and (0, 0) give 25 for a distance of
    // 5.
    return static_cast<float>((point.x - tx) * (point.x - tx) + (point.y - ty) * (point.y - ty));
}

bool IsInSide(const Msg::WPoint& point, const Rect& rect) {
    return OvrenUtils::PointInRect(Vector2(point.x, point.y), rect);
}

}  // namespace WPoint_Extension

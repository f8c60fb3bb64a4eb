/*
 * Measures ways and squares of land in tiles. A square consists of its left, bottom, right and top
 * edges, and y grows towards the top. AreaOf finds the row of a numbered area, SquareOf makes a
 * square of it, and BlackLand and IsOpenLand build on that. LengthIn measures simple ways itself
 * and leaves slanted ones to Crossings.
 */
#include "rules/MapRules.h"

#include "gds/MapArea.h"
#include "gds/ServerConfig.h"

namespace MapRules {

namespace {

constexpr int kAreasOfASize = 100, kUsualBlackLand = 2;

float Between(int x1, int y1, int x2, int y2) {
    return std::sqrt(static_cast<float>((x1 - x2) * (x1 - x2) + (y1 - y2) * (y1 - y2)));
}

// Returns the tiles at which the straight line between two tiles crosses the edges of `land`. The two tiles must differ
// both in x and in y.
std::vector<Msg::WPoint> Crossings(const Square& land, const Msg::WPoint& from, const Msg::WPoint& to) {
    // Tiles in x for each tile in y. From (0, 0) to (10, 20) it is 0.5, so the edge y = 10 is
    // crossed at x = 5. For edges at a fixed x, the calculation divides by it instead.
    const float slope = static_cast<float>(to.x - from.x) / static_cast<float>(to.y - from.y);
    std::vector<Msg::WPoint> crossings;
    const auto add = [&](int x, int y) {
        if (land.Holds(x, y)) crossings.push_back({.x = x, .y = y});
    };
    for (const int y : {land.top, land.bottom})
        if (y >= std::min(from.y, to.y) && y <= std::max(from.y, to.y))
            add(from.x + static_cast<int>(std::floor(slope * static_cast<float>(y - from.y))), y);
    for (const int x : {land.right, land.left})
        if (x >= std::min(from.x, to.x) && x <= std::max(from.x, to.x))
            add(x, from.y + static_cast<int>(std::floor(static_cast<float>(x - from.x) / slope)));
    return crossings;
}

}  // namespace

std::vector<int32_t> BlocksAlong(const Msg::WPoint& from, const Msg::WPoint& to) {
    // One step for each tile of the longer side, so no tile is skipped along it. The minimum of 1
    // prevents a division by zero if both tiles are the same.
    const int steps = std::max({std::abs(to.x - from.x), std::abs(to.y - from.y), 1});
    std::vector<int32_t> blocks;
    for (int step = 0; step <= steps; ++step) {
        const int block = BlockOf(from.x + (to.x - from.x) * step / steps, from.y + (to.y - from.y) * step / steps);
        if (blocks.empty() || blocks.back() != block) blocks.push_back(block);
    }
    return blocks;
}

Square Footprint(int x, int y, int width) {
    // An even width has no middle tile, so the additional tiles lie to the left and the top: width
    // 2 covers x - 1 to x and y to y + 1.
    const int reach = (width + 1) / 2 - 1;
    return {x + reach - width + 1, y - reach, x + reach, y - reach + width - 1};
}

Ref<Ovren::GDS::MapArea> AreaOf(int mapSize, int number) {
    const int tileType = mapSize == 800 ? 1 : mapSize == 500 ? 2 : 0;
    // Area 7 is row 107 on a map of 800, row 207 on one of 500 and row 7 on others.
    return MapAreaManager::Instance()->GetDataByID(number % kAreasOfASize + tileType * kAreasOfASize);
}

std::optional<Square> SquareOf(int mapSize, int number) {
    const auto area = AreaOf(mapSize, number);
    if (!area || area->GetCenterXY().size() < 2) return std::nullopt;
    const int x = area->GetCenterXY()[0], y = area->GetCenterXY()[1], reach = area->GetOutsideRadius();
    return Square{x - reach, y - reach, x + reach, y + reach};
}

std::optional<Square> BlackLand(int mapSize) {
    // The first entry for this map size decides, even if its area has no row; the usual area is
    // for sizes without an entry.
    for (const auto& area : ServerConfigManager::Instance()->GetBlackLandArea())
        if (area.size() >= 2 && area[0] == mapSize) return SquareOf(mapSize, area[1]);
    return SquareOf(mapSize, kUsualBlackLand);
}

bool IsOpenLand(int mapSize, const Square& tiles) {
    if (tiles.left < 1 || tiles.bottom < 1 || tiles.right >= mapSize || tiles.top >= mapSize) return false;
    const auto kings = SquareOf(mapSize, kKingsArea);
    return !kings || !kings->Meets(tiles);
}

float Distance(const Msg::WPoint& from, const Msg::WPoint& to) { return Between(from.x, from.y, to.x, to.y); }

float LengthIn(const Square& land, const Msg::WPoint& from, const Msg::WPoint& to) {
    const Square way{std::min(from.x, to.x), std::min(from.y, to.y), std::max(from.x, to.x), std::max(from.y, to.y)};
    // This tests the rectangle around the way, so a slanted line can pass it and still miss the
    // land.
    if (!land.Meets(way)) return 0;
    const bool startsInside = land.Holds(from.x, from.y), endsInside = land.Holds(to.x, to.y);
    if (startsInside && endsInside) return Distance(from, to);
    // Ways along an axis must be handled before Crossings, which would divide by zero. From y = 5
    // to 30 across land from 10 to 20, the length is 10.
    if (from.x == to.x) return static_cast<float>(std::min(way.top, land.top) - std::max(way.bottom, land.bottom));
    if (from.y == to.y) return static_cast<float>(std::min(way.right, land.right) - std::max(way.left, land.left));

    std::vector<Msg::WPoint> ends = Crossings(land, from, to);
    // With one end inside, the part to measure runs from that end to a crossing, so the end goes
    // first.
    if (startsInside || endsInside) ends.insert(ends.begin(), startsInside ? from : to);
    return ends.size() < 2 ? 0 : Distance(ends[0], ends[1]);
}

}  // namespace MapRules

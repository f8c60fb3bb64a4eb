#include "world/map/ground/MapScenery.h"

#include "rules/Terrain.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/nodes/WorldNodeCacheManager.h"

BIND(MapScenery, mossTrees, meadowTrees, heathTrees, steppeTrees, mossPlants, meadowPlants, heathPlants, steppePlants,
     stones, sights, ashes, landmarks, dryLandmarks, blackLandmarks, reeds, lilies, boat, islet, bridge, blackBridge,
     spacing, greater)

namespace {

enum SceneryChance {
    kGrows = 20,
    kWhich,
    kAside,
    kAhead,
    kTurn,
    kTall,
    kMixed,
    kColumn,
    kRow,
    kGroves,
    kSights,
    kAfloat,
    kSeenFromAfar
};

// Chance that a tile has an object: a tree in the woods, in a grove or elsewhere, a rock, or something in the black
// land
constexpr float kInWoods = 0.92f, kInGroves = 0.85f, kLoneTrees = 0.08f, kStones = 0.05f, kDryStones = 0.13f,
                kAshes = 0.24f, kAshGroves = 0.8f;
// Groves stand where the patches of the land are above the first number, and meadows below the second one.
constexpr float kGrovesFrom = 0.56f, kMeadowsTo = 0.44f;
// Chance of a small plant on a meadow and on any other tile that is not beside a path
constexpr float kInMeadows = 0.95f, kPlants = 0.18f;
// Chance of reeds on a shore, and of a boat or water lilies in a lake
constexpr float kReeds = 0.4f, kBoats = 0.035f, kLilies = 0.12f;
constexpr float kLake = -0.8f;  // distance to the shore, in tiles, from which a tile is all water
// Distance from a path, in tiles, up to which sights stand, and the chance of a sight on these tiles
constexpr float kRoadside = 1.5f, kAtRoadside = 0.16f;
constexpr float kInTheOpen = 0.1f;   // chance of a sight on the open land between the trees
constexpr int kGrove = 4;            // side of a square of tiles in which most trees are of one kind
constexpr float kOtherTrees = 0.2f;  // share of trees of other kinds
// Share of the trees that are shown when the camera is high above the map, and the factor by which they are enlarged.
// Otherwise the trees would look like dots.
constexpr float kTreesFromAfar = 0.42f, kSizeFromAfar = 1.75f;
// Side of the square around the tile's middle in which the object stands; a tile's side is 20.
constexpr float kStray = 11;

}  // namespace

void MapScenery::OnCreate() { WorldNodeCacheManager::Instance()->onChanged.Add(this, &MapScenery::MarkChanged); }

void MapScenery::OnLateFrame() {
    const MapRules::Square view = Landscape::TilesInView();
    const std::array edges{view.left, view.bottom, view.right, view.top};
    // A landmark would hide the place that the player chooses for a city or building.
    const bool isPlacing = spacing > 1 && MapEffectManager::Instance()->IsMoveCity();
    if (std::exchange(isPlacing_, isPlacing) != isPlacing) hasChanged_ = true;
    const auto& world = WorldMapManager::Instance();  // nothing until the player has entered the map
    const ViewLevel level = world ? world->GetViewLevel() : ViewLevel::None;
    if (std::exchange(level_, level) != level) hasChanged_ = true;
    // Islets carry the models of nodes. From higher up, nodes are icons.
    const bool hasIslets = WorldMapManager::IsViewLevel1(level), hasPlants = hasIslets || level == ViewLevel::A2;
    const bool isHigh = spacing == 1 && !hasPlants;
    if (std::exchange(isHigh_, isHigh) != isHigh)
        for (auto& [tile, growth] : tiles_) Uproot(growth);  // the objects get another size below
    if (!hasChanged_ && edges == view_) return;
    const bool hasChanged = std::exchange(hasChanged_, false);
    const MapRules::Square before{view_[0], view_[1], view_[2], view_[3]};
    view_ = edges;

    for (auto tile = tiles_.begin(); tile != tiles_.end();) {
        const bool stays = view.Holds(tile->first.first, tile->first.second);
        if (!stays) Uproot(tile->second);
        tile = stays ? std::next(tile) : tiles_.erase(tile);
    }
    const Landscape land;
    for (int column = SquareOf(view.left); column <= SquareOf(view.right); ++column)
        for (int row = SquareOf(view.bottom); row <= SquareOf(view.top); ++row) {
            const auto [x, y] = SiteIn(column, row);
            if (!view.Holds(x, y) || (!hasChanged && before.Holds(x, y))) continue;
            const auto [tile, isNew] = tiles_.try_emplace({x, y});
            Growth& growth = tile->second;
            if (isNew && !(spacing > 1 && IsCrowded(land, column, row))) growth = GrowthAt(land, x, y);
            if (isNew && greater && growth.pattern) growth.landmark = greater->FindNear(land, x, y);
            if (!growth.pattern && !growth.isWater) continue;
            const bool isCovered = isPlacing || IsCovered(x, y, growth.pattern);
            const bool hasIslet = isCovered && growth.isWater && hasIslets;
            const auto& landmark = growth.landmark;
            const bool isOvershadowed = landmark && !greater->IsCovered(landmark->first, landmark->second, nullptr);
            const bool isTooMuch = isHigh && !growth.isWater && Terrain::Chance(x, y, kSeenFromAfar) > kTreesFromAfar;
            const bool isVisible = !isCovered && !isOvershadowed && !isTooMuch && (hasPlants || !growth.isSmall);
            Show(growth, hasIslet ? islet : isVisible ? growth.pattern : nullptr, x, y);
        }
}

int MapScenery::SquareOf(int place) const {
    return static_cast<int>(std::floor(static_cast<float>(place) / static_cast<float>(spacing)));
}

std::pair<int, int> MapScenery::SiteIn(int column, int row) const {
    const auto within = [&](SceneryChance what) {
        return static_cast<int>(Terrain::Chance(column, row, what) * static_cast<float>(spacing));
    };
    return {column * spacing + within(kColumn), row * spacing + within(kRow)};
}

std::optional<std::pair<int, int>> MapScenery::FindNear(const Landscape& land, int x, int y) const {
    for (int column = SquareOf(x - 1); column <= SquareOf(x + 1); ++column)
        for (int row = SquareOf(y - 1); row <= SquareOf(y + 1); ++row) {
            const auto [siteX, siteY] = SiteIn(column, row);
            if (std::abs(siteX - x) > 1 || std::abs(siteY - y) > 1) continue;
            if (GrowthAt(land, siteX, siteY).pattern && !IsCrowded(land, column, row)) return std::pair(siteX, siteY);
        }
    return std::nullopt;
}

bool MapScenery::IsCrowded(const Landscape& land, int column, int row) const {
    constexpr int kRoom = 3;  // least distance between two landmarks, in tiles
    const auto [x, y] = SiteIn(column, row);
    for (const auto& [aside, ahead] : {std::pair(-1, -1), {-1, 0}, {-1, 1}, {0, -1}}) {
        const auto [nextX, nextY] = SiteIn(column + aside, row + ahead);
        const bool isClose = std::abs(nextX - x) < kRoom && std::abs(nextY - y) < kRoom;
        if (isClose && GrowthAt(land, nextX, nextY).pattern) return true;
    }
    return false;
}

bool MapScenery::IsCovered(int x, int y, const Handle<SceneObject>& pattern) const {
    const auto isNodeAt = [](int column, int row) {
        return WorldNodeCacheManager::Instance()->IsCovered(MapGridManager::GridPoint2Key(column, row));
    };
    if (spacing == 1 && std::ranges::find(sights, pattern) == sights.end()) return isNodeAt(x, y);
    // A sight reaches into the next tiles. A landmark also hides what is behind it, which is further up the screen.
    for (int back = 0; back <= (spacing > 1); ++back)
        for (int column = x - back - 1; column <= x - back + 1; ++column)
            for (int row = y + back - 1; row <= y + back + 1; ++row)
                if (isNodeAt(column, row)) return true;
    return false;
}

MapScenery::Growth MapScenery::GrowthAt(const Landscape& land, int x, int y) const {
    const Landscape::Spot spot = land.At(Vector2(x, y) + 0.5f);
    const float fromRiver = std::abs(spot.besideRiver) - 0.4f;
    const float fromWater = spot.inBlackLand > 0 ? fromRiver : std::min(spot.aboveWater, fromRiver);
    if (const auto site = spacing == 1 ? CrossingAt(land, spot, x, y) : std::nullopt)
        return {.pattern = spot.inBlackLand > 0 ? blackBridge : bridge, .isWater = true, .site = site};
    if (fromWater < 0.2f) {
        const float chance = Terrain::Chance(x, y, kAfloat);
        const bool isLake = spot.aboveWater < kLake && spot.inBlackLand < 0;
        if (isLake && chance < kBoats) return {.pattern = boat, .isWater = true};
        if (isLake && chance > 1 - kLilies) return {.pattern = lilies, .isSmall = true, .isWater = true};
        return {.isWater = true};
    }
    if (fromWater < 0.7f) {
        const bool hasReeds = spacing == 1 && spot.inBlackLand < -1 && Terrain::Chance(x, y, kAfloat) < kReeds;
        return hasReeds ? Growth{.pattern = reeds, .isSmall = true} : Growth();
    }
    const auto pick = [](const std::vector<Handle<SceneObject>>& patterns, float chance) {
        return patterns.at(static_cast<size_t>(chance * static_cast<float>(patterns.size())));
    };
    const auto oneOf = [&](const auto& patterns) { return pick(patterns, Terrain::Chance(x, y, kWhich)); };
    if (spacing > 1) {
        const bool isBlack = spot.inBlackLand > 0;
        if (fromWater < 1.5f || std::abs(spot.besidePath) < 2 || std::abs(spot.inBlackLand) < 1) return {};
        return {oneOf(isBlack ? blackLandmarks : spot.dryness > 0 ? dryLandmarks : landmarks)};
    }
    // Nothing grows on a cliff.
    if (Terrain::TerraceAt(spot.height) != Terrain::TerraceAt(spot.heightBehind)) return {};
    const float chance = Terrain::Chance(x, y, kGrows), fromPath = std::abs(spot.besidePath);
    if (fromPath < 0.7f) return {};
    if (spot.inBlackLand > -1) {
        const bool isThick = Terrain::Patches(Vector2(x, y), 5, kGroves) > 0.52f;
        return chance < (isThick ? kAshGroves : kAshes) ? Growth{oneOf(ashes)} : Growth();
    }
    if (fromPath < kRoadside && Terrain::Chance(x, y, kSights) < kAtRoadside)
        return {.pattern = oneOf(sights), .isSmall = true};
    const float patch = Terrain::Patches(Vector2(x, y), 3, kGroves);
    const bool isWarm = spot.warmth > 0, isDry = spot.dryness > 0;
    if (chance < (spot.woods > 0 ? kInWoods : patch > kGrovesFrom ? kInGroves : kLoneTrees)) {
        const auto& trees = isDry ? (isWarm ? steppeTrees : heathTrees) : isWarm ? meadowTrees : mossTrees;
        if (Terrain::Chance(x, y, kMixed) < kOtherTrees) return {oneOf(trees)};
        return {pick(trees, Terrain::Chance(x / kGrove, y / kGrove, kWhich))};
    }
    if (Terrain::Chance(x, y, kSights) < kInTheOpen) return {.pattern = oneOf(sights), .isSmall = true};
    if (chance > 1 - (isDry ? kDryStones : kStones)) return {.pattern = oneOf(stones), .isSmall = true};
    if (fromPath > kRoadside && Terrain::Chance(x, y, kMixed) > (patch < kMeadowsTo ? kInMeadows : kPlants)) return {};
    const auto& plants = isDry ? (isWarm ? steppePlants : heathPlants) : isWarm ? meadowPlants : mossPlants;
    return {.pattern = oneOf(plants), .isSmall = true};
}

std::optional<Vector3> MapScenery::CrossingAt(const Landscape& land, Landscape::Spot spot, int x, int y) {
    constexpr float kNearby = 1.5f, kStep = 0.5f, kLeastAngle = 0.5f;
    if (std::abs(spot.besidePath) > kNearby || std::abs(spot.besideRiver) > kNearby) return std::nullopt;
    if (spot.aboveWater < 1 || std::abs(spot.inBlackLand) < 2) return std::nullopt;
    const Vector2 middle = Vector2(x, y) + 0.5f;
    Vector2 place = middle, path;
    // The distances to the path and the river change almost evenly, so their slopes lead to the place where both are 0.
    for (int attempt = 0; attempt < 3; ++attempt, spot = land.At(place)) {
        const Landscape::Spot right = land.At(place + Vector2(kStep, 0)), up = land.At(place + Vector2(0, kStep));
        path = Vector2(right.besidePath - spot.besidePath, up.besidePath - spot.besidePath) / kStep;
        const Vector2 river = Vector2(right.besideRiver - spot.besideRiver, up.besideRiver - spot.besideRiver) / kStep;
        const float area = path.x * river.y - path.y * river.x;
        if (std::abs(area) <= kLeastAngle * glm::length(path) * glm::length(river)) return std::nullopt;
        place += Vector2(spot.besideRiver * path.y - spot.besidePath * river.y,
                         spot.besidePath * river.x - spot.besideRiver * path.x) /
                 area;
    }
    const Vector2 way = glm::abs(place - middle);
    if (std::max(way.x, way.y) > 0.5f) return std::nullopt;
    return Vector3(place, glm::degrees(std::atan2(-path.y, path.x)));
}

void MapScenery::Show(Growth& growth, const Handle<SceneObject>& pattern, int x, int y) {
    if (growth.copied == pattern) return;
    Uproot(growth);
    if (!pattern) return;
    growth.copied = pattern;
    if (auto& spare = spare_[pattern.Get()]; spare.empty()) {
        growth.copy = pattern->Clone(&Owner());
    } else {
        growth.copy = spare.back();
        spare.pop_back();
    }
    const auto chance = [&](SceneryChance what) { return Terrain::Chance(x, y, what); };
    Vector3 place = MapGridManager::Grid2Point(x, y), angles(0, chance(kTurn) * 360, 0);
    float size = Lerp(0.8f, 1.2f, chance(kTall));
    if (const auto& site = growth.site; site && pattern != islet) {
        place += Vector3(site->x - static_cast<float>(x) - 0.5f, 0, site->y - static_cast<float>(y) - 0.5f) *
                 static_cast<float>(MapGridManager::PixelGridW);
        angles.y = site->z;
        size = 1;
    } else if (pattern != islet) {
        place += Vector3(chance(kAside) - 0.5f, 0, chance(kAhead) - 0.5f) * kStray;
        if (isHigh_ && !growth.isWater) size *= kSizeFromAfar;
    }
    growth.copy->SetPosition(place + pattern->LocalPosition());
    growth.copy->SetLocalAngles(angles);
    growth.copy->SetLocalScale(pattern->LocalScale() * size);
    growth.copy->SetActive(true);
}

void MapScenery::Uproot(Growth& growth) {
    if (!growth.copy) return;
    growth.copy->SetActive(false);
    spare_[growth.copied.Get()].push_back(std::exchange(growth.copy, nullptr));
    growth.copied = nullptr;
}

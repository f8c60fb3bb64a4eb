#include "world/map/ground/Landscape.h"

#include "engine/render/Camera.h"
#include "rules/Terrain.h"
#include "world/map/MapGridManager.h"

using namespace Terrain;

namespace {

// Seeds of the noise, one for each property of the land. With these values of kClimate and kRain, all four regions meet
// where the first cities stand, and with this value of kPaths, a path leads past them to a bridge.
enum LandNoise {
    kWarmth = 1,
    kWetness,
    kWoods = 5,
    kCoast,
    kClimate = 9,
    kRain = 13,
    kBays = 17,
    kCapes = 532,
    kPaths = 5862
};

// Returns smooth noise that is 0 on average. It makes large parts of the map warmer or drier than others.
float ClimateAt(Vector2 tile, float width, LandNoise what) { return (Patches(tile, width, what) - 0.5f) * 1.6f; }

// Returns noise around 0 and its slope. Paths run where it is 0. It is rounder than Patches, so they bend gently.
std::pair<float, Vector2> PathNoise(Vector2 place) {
    const Vector2 corner = glm::floor(place), in = place - corner;
    const std::array weights{(1.f - in) * (1.f - in) / 2.f, 0.5f + in * (1.f - in), in * in / 2.f};
    const std::array slopes{in - 1.f, 1.f - in * 2.f, in};
    float height = -0.5f;
    Vector2 slope(0);
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row) {
            const float chance = Chance(static_cast<int>(corner.x) + column, static_cast<int>(corner.y) + row, kPaths);
            height += chance * weights[column].x * weights[row].y;
            slope += chance * Vector2(slopes[column].x * weights[row].y, weights[column].x * slopes[row].y);
        }
    return {height, slope};
}

float InsideSquare(Vector2 tile, Vector2 min, Vector2 max) {
    return std::min({tile.x - min.x, tile.y - min.y, max.x - tile.x, max.y - tile.y});
}

}  // namespace

Landscape::Landscape()
    : size_(static_cast<float>(MapGridManager::GetMapSize())),
      blackLand_(MapRules::BlackLand(MapGridManager::GetMapSize())) {}

Landscape::Spot Landscape::At(Vector2 tile) const {
    const float height = HeightAt(tile), sunward = HeightAt(tile + Vector2(-1, 0.4f));
    // Regions and woods reach into each other with capes, or their borders would be straight for many tiles.
    const float capes = Patches(tile, 9, kCapes) - 0.5f, frayed = Patches(tile, 3.5f, kCapes) - 0.5f;
    const float fray = (height - 0.5f) * 0.2f + capes * 0.22f + frayed * 0.1f;
    const float black = InBlackLand(tile);
    // Capes and bays make the lakes smaller, never larger: the server keeps nodes out of the water.
    const float aboveLakes = std::max(AboveLakes(height) + 3 * Patches(tile, 5, kBays) - 0.7f, -2.4f);
    const float aboveSea = InsideSquare(tile, Vector2(0), Vector2(size_)) + 0.6f + 3 * Patches(tile, 5, kCoast);
    const float climate = ClimateAt(tile, 290, kClimate), rain = ClimateAt(tile, 230, kRain);
    return {.warmth = Patches(tile, 46, kWarmth) + climate + fray - 0.5f,
            .dryness = Patches(tile, 34, kWetness) + rain + fray - 0.66f,
            .woods = Patches(tile, 8, kWoods) + frayed * 0.4f - 0.66f,
            .light = 1 + (height - sunward) * 0.8f,
            .height = height,
            .heightBehind = HeightAt(tile + Vector2(-0.45f, 0.45f)),
            .heightSunward = sunward,
            // `black + 3` removes the lakes from the black land.
            .aboveWater = std::min(std::max(aboveLakes, black + 3), aboveSea),
            .besideRiver = BesideRiver(tile, height),
            .besidePath = BesidePath(tile),
            .inBlackLand = black};
}

Landscape::FarSpot Landscape::FromAfar(Vector2 tile) const {
    constexpr float kPatches = 0.25f;        // share of the small patches; with all of them, the land would be a mottle
    constexpr float kCapes = 42, kFray = 8;  // greatest depth of the bays, and of the black land's capes
    const auto patches = [&](float width, LandNoise what) { return (Patches(tile, width, what) - 0.5f) * kPatches; };
    float fromCoast = InsideSquare(tile, Vector2(0), Vector2(size_)) - kCapes, black = InBlackLand(tile);
    if (fromCoast < kCapes) fromCoast += kCapes * (0.8f * Patches(tile, 62, kCoast) + 0.2f * Patches(tile, 18, kWoods));
    if (std::abs(black) < 2 * kFray) black += kFray * (2 * Patches(tile, 30, kCoast) - 1);
    return {.warmth = ClimateAt(tile, 290, kClimate) + patches(46, kWarmth),
            .dryness = ClimateAt(tile, 230, kRain) - 0.16f + patches(34, kWetness),
            .fromCoast = fromCoast,
            .besideRiver = BesideRiver(tile, 0.5f),
            .inBlackLand = black};
}

float Landscape::InBlackLand(Vector2 tile) const {
    if (!blackLand_) return -size_;
    return InsideSquare(tile, Vector2(blackLand_->left, blackLand_->bottom),
                        Vector2(blackLand_->right, blackLand_->top) + 1.f);
}

float Landscape::BesidePath(Vector2 tile) {
    constexpr float kWidth = 8, kFlattest = 0.1f, kNear = 2.5f / kWidth;
    const Vector2 start = Vector2(tile.x * 0.8f + tile.y * 0.6f, tile.y * 0.8f - tile.x * 0.6f) / kWidth;
    auto [height, slope] = PathNoise(start);
    float distance = height / std::max(glm::length(slope), kFlattest);
    if (std::abs(distance) < kNear) {
        // The slope changes on the way. Going there in steps gives the path the same width everywhere.
        const float side = height;
        Vector2 place = start;
        for (int step = 0; step < 3; ++step) {
            place -= slope * (height / std::max(glm::dot(slope, slope), kFlattest * kFlattest));
            std::tie(height, slope) = PathNoise(place);
        }
        distance = std::copysign(glm::distance(start, place), side);
    }
    return distance * kWidth;
}

MapRules::Square Landscape::TilesInView() {
    const auto camera = Camera::Main();
    std::optional<MapRules::Square> view;
    for (const Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(1, 1)}) {
        const auto ground = camera->ViewportRay(corner).MeetPlane(Vector3(0), {0, 1, 0});
        const Msg::WPoint tile = MapGridManager::Point2Grid(ground.value_or(camera->Owner().Position()));
        const MapRules::Square around{tile.x - 1, tile.y - 1, tile.x + 1, tile.y + 1};
        view = !view ? around
                     : MapRules::Square{std::min(view->left, around.left), std::min(view->bottom, around.bottom),
                                        std::max(view->right, around.right), std::max(view->top, around.top)};
    }
    return *view;
}

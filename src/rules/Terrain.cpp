#include "rules/Terrain.h"

#include <glm/common.hpp>

namespace Terrain {

namespace {

enum Noise { kHills = 3, kBumps, kRivers = 7 };

constexpr float kWaterLevel = 0.24f, kTilesEachHeight = 36;

}  // namespace

float Chance(int x, int y, int what) {
    uint32_t bits = static_cast<uint32_t>(x) * 0x9E3779B1u + static_cast<uint32_t>(y) * 0x85EBCA77u +
                    static_cast<uint32_t>(what) * 0xC2B2AE3Du;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 13) * 0x297A2D39u;
    return static_cast<float>(bits >> 8) / (1 << 24);
}

float Patches(Vector2 tile, float width, int what) {
    // The noise is turned, so that its patches don't line up with the tiles.
    const Vector2 place = Vector2(tile.x * 0.8f + tile.y * 0.6f, tile.y * 0.8f - tile.x * 0.6f) / width;
    const float left = std::floor(place.x), bottom = std::floor(place.y);
    const float across = glm::smoothstep(0.f, 1.f, place.x - left), up = glm::smoothstep(0.f, 1.f, place.y - bottom);
    const auto row = [&](int y) {
        const int x = static_cast<int>(left);
        return Lerp(Chance(x, y, what), Chance(x + 1, y, what), across);
    };
    return Lerp(row(static_cast<int>(bottom)), row(static_cast<int>(bottom) + 1), up);
}

float HeightAt(Vector2 place) { return 0.68f * Patches(place, 13, kHills) + 0.32f * Patches(place, 4.5f, kBumps); }

int TerraceAt(float height) { return std::max(0, static_cast<int>(std::ceil((height - 0.6f) / 0.17f))); }

float AboveLakes(float height) { return (height - kWaterLevel) * kTilesEachHeight; }

float BesideRiver(Vector2 place, float height) {
    return (Patches(place, 52, kRivers) - 0.5f) * 70 + (height - 0.5f) * 9;
}

Ground GroundOf(const MapRules::Square& tiles) {
    constexpr float kMargin = 0.3f;    // a model is a little larger than its tiles
    constexpr float kBank = 1;         // half a river's width, with its sand
    constexpr float kCliff = 0.45f;    // the shader draws a cliff so far to the right and below its edge
    constexpr float kGentle = 0.022f;  // the shader draws hardly any cliff if the ground rises less in a tile
    const Vector2 from(static_cast<float>(tiles.left) - kMargin - kCliff, static_cast<float>(tiles.bottom) - kMargin);
    const Vector2 to(static_cast<float>(tiles.right) + 1 + kMargin,
                     static_cast<float>(tiles.top) + 1 + kMargin + kCliff);
    float lowest = 1, highest = 0;
    for (const float across : {0.f, 0.5f, 1.f})
        for (const float up : {0.f, 0.5f, 1.f}) {
            const Vector2 place(Lerp(from.x, to.x, across), Lerp(from.y, to.y, up));
            const float height = HeightAt(place), river = std::abs(BesideRiver(place, height));
            if (AboveLakes(height) < kBank || river < kBank) return Ground::Water;
            const float shown = height - 0.05f * (1 - glm::smoothstep(1.5f, 6.f, river));
            lowest = std::min(lowest, shown);
            highest = std::max(highest, shown);
        }
    const bool isLevel = highest - lowest < kGentle * (to.x - from.x) || TerraceAt(lowest) == TerraceAt(highest);
    return isLevel ? Ground::Level : Ground::Cliff;
}

}  // namespace Terrain

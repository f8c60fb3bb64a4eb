#include "engine/render/Pattern.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace engine {

namespace {

struct Spot {
    float light = 1, glow = 0;
};

// Returns a number between 0 and 1 that looks random, but is always the same for equal arguments. Different values of
// `use` give independent numbers for the same cell of the picture.
float ChanceAt(int x, int y, int use = 0) {
    uint32_t mixed = static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(y) * 0x85EBCA77u ^
                     static_cast<uint32_t>(use) * 0xC2B2AE3Du;
    mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
    return static_cast<float>((mixed ^ mixed >> 13) & 0xFFFF) / 65535;
}

// Returns a smooth random value from 0 to 1, with so many hills along the width and the height of the picture.
float Streaks(Vector2 at, int columns, int rows) {
    const Vector2 place = at * Vector2(columns, rows), low = glm::floor(place), part = place - low;
    const Vector2 soft = part * part * (3.f - 2.f * part);
    const int x = static_cast<int>(low.x), y = static_cast<int>(low.y);
    const auto hill = [&](int right, int up) { return ChanceAt((x + right) % columns, (y + up) % rows, rows); };
    return glm::mix(glm::mix(hill(0, 0), hill(1, 0), soft.x), glm::mix(hill(0, 1), hill(1, 1), soft.x), soft.y);
}

float Clouds(Vector2 at, int cells) { return Streaks(at, cells, cells); }

float Wear(Vector2 at) { return 0.97f + 0.06f * (0.6f * Clouds(at, 7) + 0.4f * Clouds(at, 29)); }

// A cell of a repeating pattern, such as a plate or a tile, and a position in it.
struct Part {
    int column, row;
    Vector2 inside;  // position within the cell, 0 to 1
    Vector2 toEdge;  // distances to the cell's nearest vertical and horizontal edge, as shares of the picture
};

// Returns the cell at a position of the picture. Each row is moved by `shift` cells against the row below it.
Part PartAt(Vector2 at, int columns, int rows, float shift = 0) {
    const float up = at.y * static_cast<float>(rows);
    const int row = static_cast<int>(up);
    const float along = at.x * static_cast<float>(columns) + static_cast<float>(row) * shift;
    const Vector2 inside(along - std::floor(along), up - std::floor(up));
    const Vector2 toEdge = glm::min(inside, 1.f - inside) / Vector2(columns, rows);
    return {static_cast<int>(std::floor(along)) % columns, row, inside, toEdge};
}

float Nearest(Vector2 distance) { return std::min(distance.x, distance.y); }

// Returns 1 on a line of this width and 0 beside it, with a soft edge. `distance` is counted from the line's middle.
float Line(float distance, float width) { return 1 - glm::smoothstep(width * 0.5f, width, distance); }

Spot Plates(Vector2 at) {
    const Part plate = PartAt(at, 2, 2);
    const float edge = Nearest(plate.toEdge);
    float light = 0.97f + 0.08f * ChanceAt(plate.column, plate.row);
    light *= 1 - 0.26f * Line(edge, 0.011f);
    light += 0.10f * Line(std::abs(edge - 0.02f), 0.009f);
    const Vector2 toRivet = plate.toEdge - 0.055f;
    light -= 0.22f * Line(glm::length(toRivet), 0.012f);
    return {light * Wear(at)};
}

Spot Ribs(Vector2 at) {
    const float wave = std::sin(at.x * 10 * glm::radians(360.f));
    return {(1 + 0.13f * wave - 0.1f * Line(std::abs(at.y - 0.5f), 0.012f)) * Wear(at)};
}

Spot Tiles(Vector2 at) {
    const Part tile = PartAt(at, 5, 6, 0.5f);
    // Tiles get darker towards their lower edges.
    const float shade = 0.76f + 0.32f * glm::smoothstep(0.f, 0.35f, tile.inside.y);
    return {shade * (0.96f + 0.08f * ChanceAt(tile.column, tile.row)) * (1 - 0.22f * Line(tile.toEdge.x, 0.01f))};
}

Spot Paving(Vector2 at) {
    const Part slab = PartAt(at, 2, 4, 0.5f);
    const float light = 0.94f + 0.12f * ChanceAt(slab.column, slab.row);
    return {light * (1 - 0.3f * Line(Nearest(slab.toEdge), 0.014f)) * Wear(at)};
}

Spot Planks(Vector2 at) {
    // The boards have no ends, because a model is hardly longer than they are. The grain bends around a knot.
    const Part plank = PartAt(at, 1, 5);
    const Vector2 knot(0.2f + 0.6f * ChanceAt(0, plank.row, 1), 0.35f + 0.3f * ChanceAt(0, plank.row, 2));
    const float toKnot = glm::length((plank.inside - knot) * Vector2(9, 2.4f));
    const float bend = 0.03f * std::exp(-toKnot * toKnot) * (plank.inside.y < knot.y ? -1.f : 1.f);
    const float grain = 0.84f + 0.22f * Streaks({at.x, glm::fract(at.y + bend + 1)}, 3, 40) +
                        0.1f * Streaks(at, 7, 90) - 0.3f * (1 - glm::smoothstep(0.25f, 0.45f, toKnot));
    return {(0.88f + 0.2f * ChanceAt(0, plank.row)) * grain * (1 - 0.45f * Line(plank.toEdge.y, 0.013f))};
}

Spot Windows(Vector2 at) {
    const Vector2 fromMiddle = glm::abs(at - Vector2(0.5f, 0.52f));
    const float outside = std::max(fromMiddle.x - 0.24f, fromMiddle.y - 0.2f);
    if (outside < 0) {
        const float bar = Line(fromMiddle.x, 0.018f);
        return {0.5f, (0.95f - 0.35f * (at.y - 0.3f)) * (1 - bar)};
    }
    const float frame = Line(outside, 0.05f), floor = Line(std::min(at.y, 1 - at.y), 0.03f);
    return {(1 + 0.16f * frame - 0.25f * floor) * Wear(at)};
}

Spot Grate(Vector2 at) {
    const Part hole = PartAt(at, 8, 8, 0);
    const float inside = glm::smoothstep(0.018f, 0.03f, Nearest(hole.toEdge));
    return {1.06f - 0.42f * inside};
}

Spot Stripes(Vector2 at) {
    const float along = (at.x + at.y) * 4;
    const float toEdge = std::abs(along - std::floor(along) - 0.5f) - 0.25f;
    return {0.32f + 0.72f * glm::smoothstep(-0.03f, 0.03f, toEdge)};
}

Spot Soil(Vector2 at) {
    const float rough = 0.55f * Clouds(at, 4) + 0.3f * Clouds(at, 9) + 0.15f * Clouds(at, 21);
    const float fine = 0.5f * Clouds(at, 16) + 0.5f * Clouds(at, 47);
    return {rough * 2, fine};
}

// Returns how deep a position lies inside a blade of grass, from 0 to 1. The blade gets narrower towards its tip.
float InBlade(Vector2 at, Vector2 foot, Vector2 tip, float width) {
    const Vector2 way = tip - foot, from = at - foot;
    const float along = glm::dot(from, way) / glm::dot(way, way);
    if (along < 0 || along > 1) return 0;
    return 1 - glm::smoothstep(0.5f, 1.f, glm::length(from - way * along) / (width * (1.05f - along)));
}

// Paints the tufts that stand in the cell of `at` or reach into it from below. They point to the top of the picture.
float Tufts(Vector2 at) {
    constexpr int kCells = 7;
    const Vector2 place = at * static_cast<float>(kCells);
    const int column = static_cast<int>(place.x), row = static_cast<int>(place.y);
    float light = 1.0f + 0.1f * (Clouds(at, 11) - Clouds(at, 17));
    for (int below = 0; below < 2; ++below)
        for (int beside = -1; beside < 2; ++beside) {
            const int x = (column + beside + kCells) % kCells, y = (row - below + kCells) % kCells;
            if (ChanceAt(x, y, 1) > 0.4f) continue;
            const Vector2 foot(static_cast<float>(column + beside) + 0.1f + 0.8f * ChanceAt(x, y, 2),
                               static_cast<float>(row - below) + 0.05f + 0.9f * ChanceAt(x, y, 3));
            const float size = 0.35f + 0.4f * ChanceAt(x, y, 4);
            const Vector2 shadow = (place - foot - Vector2(0.06f, -0.02f)) / size;
            light *= 1 - 0.2f * (1 - glm::smoothstep(0.2f, 0.5f, glm::length(shadow * Vector2(1, 2.2f))));
            for (int blade = 0; blade < 5; ++blade) {
                const float lean = (static_cast<float>(blade) - 2) * 0.24f, height = 1 - std::abs(lean) * 0.8f;
                const float inside = InBlade(place, foot + Vector2(lean * 0.2f, 0) * size,
                                             foot + Vector2(lean * 1.2f, height) * size, 0.09f * size);
                light = glm::mix(light, blade % 2 ? 0.9f : 1.18f, inside);
            }
        }
    return light;
}

// Paints pebbles of many sizes on rough earth, lit from the upper left.
float Pebbles(Vector2 at) {
    constexpr int kCells = 12;
    const Vector2 place = at * static_cast<float>(kCells);
    const int column = static_cast<int>(place.x), row = static_cast<int>(place.y);
    float light = 0.97f + 0.07f * glm::smoothstep(0.48f, 0.56f, Clouds(at, 13));
    if (ChanceAt(column, row, 5) > 0.3f) return light;
    const float size = 0.14f + 0.2f * ChanceAt(column, row, 6);
    const Vector2 from = place - Vector2(column, row) - 0.42f - 0.16f * ChanceAt(column, row, 7);
    const Vector2 flat = from * Vector2(1, 1.25f);
    // Five blunt corners
    const float round =
        size * (0.92f + 0.08f * std::cos(5 * std::atan2(flat.y, flat.x) + 6 * ChanceAt(column, row, 8)));
    light *= 1 - 0.24f * (1 - glm::smoothstep(0.8f, 1.15f, glm::length(flat - Vector2(0.05f, -0.07f)) / round));
    const float top = glm::smoothstep(-0.1f, 0.f, from.y - 0.3f * from.x + size * 0.2f);
    return glm::mix(light, 0.92f + 0.26f * top, 1 - glm::smoothstep(0.9f, 1.f, glm::length(flat) / round));
}

Spot Turf(Vector2 at) { return {Tufts(at), Pebbles(at) * 0.5f}; }

Spot Cracks(Vector2 at) {
    constexpr int kCells = 6;
    const Vector2 place = at * static_cast<float>(kCells);
    const int column = static_cast<int>(place.x), row = static_cast<int>(place.y);
    float nearest = 9, second = 9;  // distances to the middles of the two nearest pieces
    for (int up = -1; up < 2; ++up)
        for (int right = -1; right < 2; ++right) {
            const int x = (column + right + kCells) % kCells, y = (row + up + kCells) % kCells;
            const Vector2 middle =
                Vector2(column + right, row + up) + 0.1f + 0.8f * Vector2(ChanceAt(x, y, 9), ChanceAt(x, y, 10));
            const float distance = glm::distance(place, middle);
            second = std::min(second, std::max(distance, nearest));
            nearest = std::min(nearest, distance);
        }
    return {(second - nearest) * 2};
}

Spot Strands(Vector2 at) {
    const float sway = 0.004f * std::sin(at.y * 5 * glm::radians(360.f));
    const auto across = [&](int strands) {
        return Clouds({at.x + sway + 1 - std::floor(at.x + sway + 1), 0}, strands);
    };
    return {0.82f + 0.2f * across(36) + 0.18f * across(101)};
}

// Paints a seam: a dark line with a row of stitches on each side. `across` is the distance from the line, and `along`
// the place on it.
float Seam(float across, float along) {
    constexpr float kStitches = 22, kToStitches = 0.034f;
    const float toGap = std::abs(glm::fract(along * kStitches) - 0.5f);
    const float stitch = Line(std::abs(across - kToStitches), 0.014f) * (1 - glm::smoothstep(0.27f, 0.36f, toGap));
    const float valley = 1 - 0.4f * Line(across, 0.016f) - 0.12f * Line(std::abs(across - kToStitches), 0.032f);
    return valley + 0.3f * stitch;
}

// Returns the distance between two places of a picture that repeats.
float Apart(float a, float b) {
    const float distance = std::abs(a - b);
    return std::min(distance, 1 - distance);
}

float Weave(Vector2 at) {
    const float folds = Streaks({at.x, glm::fract(at.y + at.x)}, 3, 5) - 0.5f;
    return 1 + 0.035f * std::sin((at.x + at.y) * glm::radians(23040.f)) + 0.24f * folds;
}

Spot Cloth(Vector2 at) { return {Weave(at) * Seam(Apart(at.x, 0), at.y) * Seam(Apart(at.y, 0.26f), at.x)}; }

Spot Brocade(Vector2 at) {
    // Every second row of stars is moved by half a cell. Their four points are long and narrow.
    const Part cell = PartAt(at, 4, 4, 0.5f);
    const Vector2 from = glm::abs(cell.inside - 0.5f);
    const float star = std::sqrt(from.x) + std::sqrt(from.y), frame = std::abs(from.x + from.y - 0.5f);
    return {Weave(at) * (1 + 0.34f * (1 - glm::smoothstep(0.52f, 0.6f, star)) - 0.12f * Line(frame, 0.05f))};
}

Spot Leather(Vector2 at) {
    const float grain = Clouds(at, 40) - 0.5f, creases = std::abs(Clouds(at, 9) - 0.5f);
    return {(0.9f + 0.1f * grain + 0.12f * glm::smoothstep(0.f, 0.1f, creases)) * Seam(Apart(at.x, 0), at.y)};
}

// A ring with rivets around the middle of the front, where a breastplate has its light, and two bands of plates.
Spot Armour(Vector2 at) {
    const Vector2 fromMiddle(Apart(at.x, 0), at.y > 0.5f ? at.y - 1 : at.y);
    const auto engraved = [](float distance) {
        return 1 - 0.45f * Line(std::abs(distance), 0.014f) + 0.3f * Line(std::abs(distance - 0.014f), 0.012f);
    };
    const auto rivet = [](Vector2 from) {
        const float distance = glm::length(from);
        return 1 - 0.4f * Line(std::abs(distance - 0.019f), 0.01f) + 0.35f * Line(glm::length(from - 0.004f), 0.016f);
    };
    const float radius = glm::length(fromMiddle);
    float light = engraved(radius - 0.26f);
    if (radius > 0.26f) light *= engraved(fromMiddle.y + 0.08f) * engraved(fromMiddle.y - 0.3f);
    const float step = glm::radians(30.f), angle = std::atan2(fromMiddle.y, fromMiddle.x) + step / 2;
    const float toRivet = (glm::fract(angle / step) - 0.5f) * step;
    light *= rivet({radius * std::cos(toRivet) - 0.222f, radius * std::sin(toRivet)});
    if (radius > 0.3f) light *= rivet({glm::fract(at.x * 8) / 8 - 0.0625f, fromMiddle.y + 0.125f});
    const float scratches = glm::smoothstep(0.8f, 0.95f, Streaks({glm::fract(at.x + at.y), at.y}, 60, 7));
    return {light * (0.95f + 0.1f * Clouds(at, 6) + 0.22f * scratches)};
}

Spot SpotOf(Pattern pattern, Vector2 at) {
    switch (pattern) {
        case Pattern::Plates: return Plates(at);
        case Pattern::Ribs: return Ribs(at);
        case Pattern::Tiles: return Tiles(at);
        case Pattern::Paving: return Paving(at);
        case Pattern::Planks: return Planks(at);
        case Pattern::Windows: return Windows(at);
        case Pattern::Grate: return Grate(at);
        case Pattern::Stripes: return Stripes(at);
        case Pattern::Soil: return Soil(at);
        case Pattern::Turf: return Turf(at);
        case Pattern::Cracks: return Cracks(at);
        case Pattern::Strands: return Strands(at);
        case Pattern::Skin: return {};
        case Pattern::Cloth: return Cloth(at);
        case Pattern::Brocade: return Brocade(at);
        case Pattern::Leather: return Leather(at);
        case Pattern::Armour: return Armour(at);
        case Pattern::Metal:
        case Pattern::Worn: break;
    }
    return {Wear(at)};
}

uint8_t ToByte(float part) { return static_cast<uint8_t>(glm::clamp(part, 0.f, 1.f) * 255 + 0.5f); }

}  // namespace

std::vector<uint8_t> PaintPattern(Pattern pattern) {
    std::vector<uint8_t> pixels;
    pixels.reserve(kPatternPixels * kPatternPixels * 2);
    for (int row = 0; row < kPatternPixels; ++row)
        for (int column = 0; column < kPatternPixels; ++column) {
            const Spot spot = SpotOf(pattern, (Vector2(column, row) + 0.5f) / static_cast<float>(kPatternPixels));
            pixels.push_back(ToByte(spot.light * 0.5f));
            pixels.push_back(ToByte(spot.glow));
        }
    return pixels;
}

}  // namespace engine

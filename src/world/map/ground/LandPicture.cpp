/*
 * Paints a picture of the whole land, 640 pixels square, a few rows each frame so that the work is
 * spread out. `painted_` counts the finished rows; Get paints the remaining ones at once. ColorAt
 * layers sea, regions, rivers, beach and black land from the distances that Landscape reports for
 * a tile. After the last row the mountains and trees are drawn on top and the texture is applied.
 * Row 0 of the texture holds the highest tile y, so both painting steps flip y.
 */
#include "world/map/ground/LandPicture.h"

#include "rules/Terrain.h"
#include "world/map/ground/Landscape.h"

BIND(LandPicture)

namespace {

constexpr int kPixels = 640, kRowsEachFrame = 3;
constexpr float kTilesEachPixel = static_cast<float>(LandPicture::kTiles) / kPixels;

constexpr Vector3 kMoss{0.33f, 0.6f, 0.47f}, kMeadow{0.62f, 0.75f, 0.38f}, kHeath{0.7f, 0.57f, 0.72f},
    kSteppe{0.91f, 0.75f, 0.46f}, kAsh{0.25f, 0.21f, 0.29f}, kEmber{0.93f, 0.45f, 0.2f}, kSand{0.95f, 0.88f, 0.68f},
    kShallow{0.42f, 0.72f, 0.8f}, kDeep{0.17f, 0.4f, 0.6f}, kRiver{0.27f, 0.58f, 0.78f}, kInk{0.17f, 0.15f, 0.25f};

enum PictureChance { kSources = 300, kForests, kRanges, kSignAside, kSignAhead, kSignSize, kHasSign };

// Returns 1 inside a line with this half width, and 0 outside. Its edge is a pixel wide.
float Line(float distance, float halfWidth) {
    return 1 - glm::smoothstep(halfWidth - kTilesEachPixel / 2, halfWidth + kTilesEachPixel / 2, std::abs(distance));
}

Vector3 RegionColor(const Landscape::FarSpot& spot) {
    constexpr float kBorder = 0.02f;  // half the width of the transition between two regions
    // A warmth of -0.02 or less counts as cold, 0.02 or more as warm, and 0 mixes both equally.
    // Dryness works alike, so the four colours blend smoothly where regions meet.
    const float warm = glm::smoothstep(-kBorder, kBorder, spot.warmth);
    const float dry = glm::smoothstep(-kBorder, kBorder, spot.dryness);
    return glm::mix(glm::mix(kMoss, kMeadow, warm), glm::mix(kHeath, kSteppe, warm), dry);
}

Vector3 ColorAt(const Landscape& land, Vector2 tile) {
    const Landscape::FarSpot spot = land.FromAfar(tile);
    if (spot.fromCoast < 0) {
        // The sea gets as dark towards the picture's edge as the window around it.
        const Vector2 way = glm::min(tile, static_cast<float>(LandPicture::kTiles) - tile);
        // The larger value wins: depth grows from 2 to 13 tiles off the coast, and also from 7
        // tiles to 1 tile before the picture's edge.
        const float depth = std::max(glm::smoothstep(2.f, 13.f, -spot.fromCoast),
                                     1 - glm::smoothstep(1.f, 7.f, std::min(way.x, way.y)));
        // This is the seaward half of the coast's outline; the landward half is drawn further down
        // with the same width.
        return glm::mix(glm::mix(kShallow, kDeep, depth), kInk, 0.75f * Line(spot.fromCoast, 1.6f));
    }
    Vector3 color = RegionColor(spot);
    // The factor 400 narrows the line to values within about 0.0025 of zero, in the middle of the
    // much wider colour transition.
    color = glm::mix(color, kInk, 0.25f * std::max(Line(spot.warmth * 400, 1), Line(spot.dryness * 400, 1)));
    const float source = glm::smoothstep(0.42f, 0.7f, Terrain::Patches(tile, 170, kSources));
    // Rivers widen from a half width of 1 tile to 2.5 as `source` goes from 0 to 1. They fade in
    // at their beginning and are opaque from a `source` of 0.25.
    color = glm::mix(color, kRiver, std::min(1.f, source * 4) * Line(spot.besideRiver, 1 + 1.5f * source));
    // The order matters from here on: sand covers the river mouths within 2 tiles of the coast and
    // fades out at 6, the outline stays above the sand, and black land covers them all.
    color = glm::mix(kSand, color, glm::smoothstep(2.f, 6.f, spot.fromCoast));
    color = glm::mix(color, kInk, 0.75f * Line(spot.fromCoast, 1.6f));
    const float black = glm::smoothstep(-1.f, 1.f, spot.inBlackLand);
    color = glm::mix(color, kAsh, black);
    return glm::mix(color, kEmber, 0.8f * Line(spot.inBlackLand, 1.4f));
}

// A small sign that stands upright on the mini map, where the land is turned by 45 degrees.
struct Sign {
    enum Kind { Peak, Volcano, Fir, Tree } kind;
    Vector2 foot;  // tile
    float width;   // in tiles
    Vector3 color;
};

// Returns the sign's colour at a point, and its opacity. `at` is 0, 0 at the foot; x goes from -1 to 1, and y up to 2.
std::pair<Vector3, float> ColorIn(const Sign& sign, Vector2 at) {
    constexpr float kOutline = 0.16f;
    const bool isRound = sign.kind == Sign::Tree;
    // Distance to the outline, above 0 inside
    float inside = isRound ? 0.8f - glm::distance(at, Vector2(0, 0.95f)) : (1.7f - at.y) * 0.55f - std::abs(at.x);
    // Signs other than round trees are triangles with the tip at 1.7 and a half width of 0.935 at
    // the foot. A volcano is cut flat at 1.15.
    if (sign.kind == Sign::Volcano) inside = std::min(inside, 1.15f - at.y);
    // The factor turns the horizontal distance roughly into the one at right angles to the slanted
    // side, so the outline looks equally wide all round. The term `at.y` closes the shape at the
    // foot.
    if (!isRound) inside = std::min(inside * 0.85f, at.y);
    if (inside < 0) return {kInk, 0};
    if (inside < kOutline) return {kInk, 0.85f};
    // A zigzag between 0 and 0.12 that repeats every 0.5 in x, for a ragged lower edge of snow or
    // embers. Adding 8 keeps the argument of fmod positive.
    const float jag = 0.12f * std::abs(std::fmod(at.x * 4 + 8, 2.f) - 1);
    const bool isLit = isRound ? at.x + (at.y - 0.95f) * -0.8f < 0.1f : at.x < (at.y - 0.9f) * 0.2f;
    Vector3 color = sign.color;
    if (sign.kind == Sign::Peak && at.y > 0.95f + jag) color = Vector3(0.97f, 0.97f, 1);
    if (sign.kind == Sign::Volcano && at.y > 0.75f + jag) color = kEmber;
    return {color * (isLit ? 1.12f : 0.8f), 1};
}

void Draw(const Sign& sign, Texture& picture) {
    // The tallest sign, the round tree, ends at 1.75 half widths, or 0.875 of the width, so 0.9
    // leaves a small margin.
    const float reach = sign.width * 0.9f / kTilesEachPixel;  // the highest point is this far from the foot
    const Vector2 foot = sign.foot / kTilesEachPixel;
    // Cuts off signs at the picture's edge, which keeps the pixel index within the texture.
    const auto limit = [](float pixel) { return std::clamp(static_cast<int>(pixel), 0, kPixels); };
    for (int y = limit(foot.y - reach); y < limit(foot.y + reach); ++y)
        for (int x = limit(foot.x - reach); x < limit(foot.x + reach); ++x) {
            const Vector2 way = (Vector2(x, y) + 0.5f - foot) * kTilesEachPixel / (sign.width / 2);
            // Turns the offset by 45 degrees, so that a sign's upward direction points to smaller
            // x and larger y. DrawSigns places the feet with the matching rotation.
            const auto [color, opacity] = ColorIn(sign, Vector2(way.x + way.y, way.y - way.x) * std::sqrt(0.5f));
            const int index = ((kPixels - 1 - y) * kPixels + x) * picture.PixelSize();
            for (int part = 0; opacity > 0 && part < 3; ++part) {
                uint8_t& value = picture.Edit()[static_cast<size_t>(index + part)];
                // The lit side is brightened by 1.12, which takes snow from 0.97 to about 1.09;
                // without the cap the value wouldn't fit into a byte.
                value = static_cast<uint8_t>(Lerp(value, std::min(color[part], 1.f) * 255, opacity));
            }
        }
}

// Draws mountains and trees, from the top of the mini map to its bottom.
void DrawSigns(const Landscape& land, Texture& picture) {
    constexpr float kAcross = 24, kUp = 17;  // distances between two signs, in tiles
    const auto rows = static_cast<int>(LandPicture::kTiles * std::sqrt(0.5f) / kUp);
    const auto columns = static_cast<int>(LandPicture::kTiles * std::sqrt(2.f) / kAcross);
    // Lower rows come later, so their signs overlap the ones behind them.
    for (int row = rows; row >= -rows; --row)
        for (int column = 0; column < columns; ++column) {
            const auto chance = [&](PictureChance what) { return Terrain::Chance(column, row, what); };
            // A chance of 0.5 moves the foot 8.4 tiles across and 5.1 up, which hides the regular
            // grid.
            const float across = (static_cast<float>(column) + 0.7f * chance(kSignAside)) * kAcross;
            const float up = (static_cast<float>(row) + 0.6f * chance(kSignAhead)) * kUp;
            const Vector2 foot = Vector2(across - up, across + up) * std::sqrt(0.5f);
            const Landscape::FarSpot spot = land.FromAfar(foot);
            const float size = Lerp(0.85f, 1.2f, chance(kSignSize));
            // Keeps the signs off the coast, the border of the black land and the rivers, which
            // they would cover.
            if (spot.fromCoast < 14 || std::abs(spot.inBlackLand) < 12 || std::abs(spot.besideRiver) < 7) continue;
            // A narrow band around the middle value, from 0.455 to 0.545, follows a contour of the
            // pattern and so gives long chains instead of round patches.
            const bool isRange = std::abs(Terrain::Patches(foot, 150, kRanges) - 0.5f) < 0.045f;
            if (spot.inBlackLand > 0) {
                if (chance(kHasSign) < 0.16f) Draw({Sign::Volcano, foot, 44 * size, {0.42f, 0.35f, 0.46f}}, picture);
            } else if (isRange) {
                const Vector3 rock = spot.dryness > 0 ? Vector3(0.76f, 0.55f, 0.46f) : Vector3(0.62f, 0.6f, 0.72f);
                if (chance(kHasSign) < 0.75f) Draw({Sign::Peak, foot, 46 * size, rock}, picture);
            } else if (Terrain::Patches(foot, 75, kForests) > (spot.dryness > 0 ? 0.62f : 0.5f)) {
                const bool isFir = spot.warmth < 0 && spot.dryness < 0;
                Draw({isFir ? Sign::Fir : Sign::Tree, foot, 22 * size, RegionColor(spot) * 0.82f}, picture);
            }
        }
}

}  // namespace

void LandPicture::OnCreate() {
    instance_ = this;
    picture_ = MakeRef<Texture>(kPixels, kPixels);
    picture_->hasSmallerCopies = true;
}

void LandPicture::OnFrame() { PaintRows(kRowsEachFrame); }

const Ref<Texture>& LandPicture::Get() {
    PaintRows(kPixels);
    return picture_;
}

void LandPicture::PaintRows(int count) {
    // Leaves before the Landscape is built, and before a pixel address beyond the last row would
    // be formed.
    if (painted_ == kPixels) return;
    const Landscape land;
    uint8_t* pixel = &picture_->Edit()[static_cast<size_t>(painted_) * kPixels * picture_->PixelSize()];
    for (const int end = std::min(painted_ + count, kPixels); painted_ < end; ++painted_)
        for (int column = 0; column < kPixels; ++column, pixel += picture_->PixelSize()) {
            const Vector2 place = Vector2(column, kPixels - 1 - painted_) + 0.5f;
            const Vector3 color = glm::clamp(ColorAt(land, place * kTilesEachPixel), 0.f, 1.f) * 255.f;
            for (int part = 0; part < 3; ++part) pixel[part] = static_cast<uint8_t>(color[part]);
            pixel[3] = 255;
        }
    if (painted_ < kPixels) return;
    // Signs reach across many rows and blend with the colours below, so they have to wait until
    // the ground is complete.
    DrawSigns(land, *picture_);
    picture_->Apply();
}

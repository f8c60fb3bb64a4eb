/*
 * Draws a map of ways and built plots for the plain's material, and tells whether a place is free.
 * OnStart draws the ways into the first channel; Refresh draws the built plots into the second,
 * and only around one plot at a time. Both uses rest on distances in metres that are negative
 * inside a way or plot: ToByte turns them into brightness, and IsFree compares them with the
 * distance wanted.
 */
#include "city/scene/plain/PlainMap.h"

#include <glm/common.hpp>

#include "city/scene/MainPlainLand.h"
#include "city/scene/props/PlotSign.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"

BIND(PlainMap, ways, trails, walls, road, roadWidth, center, size)
BIND(PlainMap::Way, from, to, width)

namespace {

constexpr float kMetresEachPixel = 0.3f;
constexpr float kFarthest = 2;  // metres; a pixel stores no larger distance from the edge of a way or block

constexpr float kUnpaved = 0.3f;  // metres from a paved way at which the ground is bare earth

// Converts the distance from the edge of a way or block to a pixel's brightness: half at the edge, more inside.
uint8_t ToByte(float distance) {
    // The edge gives 128, 1 metre outside 64, and 2 metres outside 0; 2 metres inside gives 255.
    return static_cast<uint8_t>(std::clamp(0.5f - distance / kFarthest * 0.5f, 0.f, 1.f) * 255 + 0.5f);
}

}  // namespace

void PlainMap::OnCreate() {
    instance_ = this;
    // Three points of the road give two ways. They must be there early, because PlainGrowth calls
    // IsFree in its OnStart.
    for (size_t i = 1; i < road.size(); ++i) ways.push_back({road[i - 1], road[i], roadWidth});
}

void PlainMap::OnStart() {
    FindPlots();
    const auto pixels = Vector2(size) / kMetresEachPixel;
    picture_ = MakeRef<Texture>(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
    uint8_t* pixel = picture_->Edit().data();
    for (int row = 0; row < picture_->Height(); ++row)
        for (int column = 0; column < picture_->Width(); ++column, pixel += 4) {
            const Vector2 place = PlaceOf(column, row);
            // A trail counts as at least 0.3 metres away, so it reaches a brightness of 108 at
            // most, below the 128 at the edge of a paved way.
            pixel[0] = ToByte(std::min(ToWay(place, ways), std::max(ToWay(place, trails), 0.f) + kUnpaved));
            pixel[3] = 255;
        }
    for (const Plot& plot : plots_)
        if (!plot.land->IsEmpty()) Refresh(*plot.land);
    picture_->Apply();
    ShaderValues& values = GetComponent<MeshRenderer>()->overrides;
    values.Set("_Map", Ref<Texture>(picture_));
    values.Set("_MapPlace", Vector4(1.f / size, 0.5f - center / size));
}

void PlainMap::Refresh(const MainPlainLand& land) {
    const auto plot = std::ranges::find(plots_, &land, [](const Plot& known) { return known.land.Get(); });
    if (!picture_ || plot == plots_.end()) return;
    plot->isBuilt = !land.IsEmpty() && !land.GetComponentInChildren<PlotSign>();
    // Pixels farther than kFarthest from the plot don't show it, so the rest of the picture can
    // stay. The y axis is reversed because the first row is the farthest.
    const Vector2 reach = plot->half + kFarthest, middle = (plot->center - center) * Vector2(1, -1) + size * 0.5f;
    const Vector2 from = glm::max((middle - reach) / kMetresEachPixel, 0.f);
    const Vector2 to = glm::min((middle + reach) / kMetresEachPixel, Vector2(picture_->Width(), picture_->Height()));
    const int left = static_cast<int>(from.x), top = static_cast<int>(from.y);
    const int right = static_cast<int>(to.x), bottom = static_cast<int>(to.y);
    // ToPlot looks at all built plots, so neighbours that reach into this rectangle aren't erased.
    for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column)
            picture_->Edit()[(row * picture_->Width() + column) * 4 + 1] = ToByte(ToPlot(PlaceOf(column, row), true));
    if (left < right && top < bottom) picture_->Apply(left, top, right - left, bottom - top);
}

bool PlainMap::IsFree(Vector2 place, float distance) const {
    // Another component may ask before OnStart has found the plots.
    if (plots_.empty()) FindPlots();
    return ToWay(place, ways) > distance && ToWay(place, trails) > distance && ToWay(place, walls) > distance &&
           ToPlot(place, false) > distance;
}

// Returns the place on the ground that a pixel of the map shows. The first row of pixels is the farthest from the
// viewer.
Vector2 PlainMap::PlaceOf(int column, int row) const {
    const Vector2 part = (Vector2(column, row) + 0.5f) / Vector2(picture_->Width(), picture_->Height()) - 0.5f;
    return center + part * size * Vector2(1, -1);
}

void PlainMap::FindPlots() const {
    plots_.clear();
    for (const auto& land : SceneObject::FindComponents<MainPlainLand>(true)) {
        const Vector3 place = land->Owner().Position(), room = land->GetComponent<BoxCollider>()->size;
        plots_.push_back({land, {place.x, place.z}, Vector2(room.x, room.z) * 0.5f});
    }
}

float PlainMap::ToWay(Vector2 place, const std::vector<Way>& ways) {
    float nearest = std::numeric_limits<float>::max();
    for (const Way& way : ways) {
        const Vector2 along = way.to - way.from, from = place - way.from;
        // Position of the nearest point along the way, from 0 to 1. Clamping it gives the way
        // round ends. `from` and `to` must differ, because their squared distance is the divisor.
        const float part = std::clamp(glm::dot(from, along) / glm::dot(along, along), 0.f, 1.f);
        nearest = std::min(nearest, glm::length(from - along * part) - way.width * 0.5f);
    }
    return nearest;
}

float PlainMap::ToPlot(Vector2 place, bool onlyBuilt) const {
    float nearest = size.x;
    for (const Plot& plot : plots_) {
        if (onlyBuilt && !plot.isBuilt) continue;
        const Vector2 beyond = glm::abs(place - plot.center) - plot.half;
        // Outside the plot, the first term is the distance to its edge. Inside, that term is 0 and
        // the second is the negative distance to the nearest side: with half sizes 3 and 2, the
        // middle gives -2.
        nearest = std::min(nearest, glm::length(glm::max(beyond, 0.f)) + std::min(std::max(beyond.x, beyond.y), 0.f));
    }
    return nearest;
}

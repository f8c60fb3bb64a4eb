#include "city/PlainMap.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "city/MainPlainLand.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"

BIND(PlainMap, ways, center, size)
BIND(PlainMap::Way, from, to, width)

namespace {

constexpr float kMetresEachPixel = 0.3f;
constexpr float kFarthest = 2;  // farther away than that, the picture no longer tells how far

// Half where the edge is, more inside.
uint8_t ToByte(float distance) {
    return static_cast<uint8_t>(std::clamp(0.5f - distance / kFarthest * 0.5f, 0.f, 1.f) * 255 + 0.5f);
}

}  // namespace

void PlainMap::OnStart() {
    FindPlots();
    const auto picture =
        MakeRef<Texture>(static_cast<int>(size.x / kMetresEachPixel), static_cast<int>(size.y / kMetresEachPixel));
    const auto pixels = picture->Edit();
    size_t at = 0;
    for (int row = 0; row < picture->Height(); ++row)
        for (int column = 0; column < picture->Width(); ++column, at += 4) {
            const Vector2 part = (Vector2(column, row) + 0.5f) / Vector2(picture->Width(), picture->Height()) - 0.5f;
            const Vector2 place = center + part * size * Vector2(1, -1);  // the first row is the farthest
            pixels[at] = ToByte(ToWay(place));
            pixels[at + 1] = ToByte(ToPlot(place));
            pixels[at + 2] = 0;
            pixels[at + 3] = 255;
        }
    picture->Apply();
    ShaderValues& values = GetComponent<MeshRenderer>()->overrides;
    values.Set("_Map", Ref<Texture>(picture));
    values.Set("_MapPlace", Vector4(1.f / size, 0.5f - center / size));
}

bool PlainMap::IsFree(Vector2 place, float distance) const {
    if (plots_.empty()) FindPlots();
    return ToWay(place) > distance && ToPlot(place) > distance;
}

void PlainMap::FindPlots() const {
    plots_.clear();
    for (const auto& land : SceneObject::FindComponents<MainPlainLand>(true)) {
        const Vector3 place = land->Owner().Position(), room = land->GetComponent<BoxCollider>()->size;
        plots_.push_back({{place.x, place.z}, Vector2(room.x, room.z) * 0.5f});
    }
}

float PlainMap::ToWay(Vector2 place) const {
    float nearest = size.x;
    for (const Way& way : ways) {
        const Vector2 along = way.to - way.from, from = place - way.from;
        const float part = std::clamp(glm::dot(from, along) / glm::dot(along, along), 0.f, 1.f);
        nearest = std::min(nearest, glm::length(from - along * part) - way.width * 0.5f);
    }
    return nearest;
}

float PlainMap::ToPlot(Vector2 place) const {
    float nearest = size.x;
    for (const Plot& plot : plots_) {
        const Vector2 beyond = glm::abs(place - plot.center) - plot.half;
        nearest = std::min(nearest, glm::length(glm::max(beyond, 0.f)) + std::min(std::max(beyond.x, beyond.y), 0.f));
    }
    return nearest;
}

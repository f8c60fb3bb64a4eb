#include "engine/render/Renderer.h"

#include <limits>

#include "engine/render/SceneDrawing.h"

namespace engine {

BIND(Renderer, materials_, sortingOrder, castsShadow, lightmap)

namespace {
std::vector<Renderer*> activeRenderers;
}

std::span<Renderer* const> Renderer::All() { return activeRenderers; }

void Renderer::OnEnable() {
    Engine::Get<SceneDrawing>();  // creates the module that draws, if it doesn't exist yet
    place_ = activeRenderers.size();
    activeRenderers.push_back(this);
}

void Renderer::OnDisable() {
    activeRenderers.back()->place_ = place_;
    std::swap(activeRenderers[place_], activeRenderers.back());
    activeRenderers.pop_back();
    if (std::exchange(isVisible_, false)) onVisibleChanged(false);
}

void Renderer::SetMaterial(Ref<Material> material) {
    hasOwnMaterial_ = false;
    if (materials_.empty())
        materials_.push_back(std::move(material));
    else
        materials_.front() = std::move(material);
}

void Renderer::RemoveLastMaterial() {
    if (!materials_.empty()) materials_.pop_back();
}

Ref<Material> Renderer::OwnMaterial() {
    if (!hasOwnMaterial_) {
        const Ref<Material> shared = GetMaterial();
        SetMaterial(shared ? shared->Copy() : MakeRef<Material>());
        hasOwnMaterial_ = true;
    }
    return GetMaterial();
}

Mesh::Box Renderer::ToWorld(const SceneObject& object, const Mesh::Box& box) {
    const Matrix& place = object.ToWorld();
    const Vector3 center = Vector3(place * Vector4(box.Center(), 1)), half = (box.max - box.min) * 0.5f;
    Vector3 reach(0);
    for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vector3(place[axis])) * half[axis];
    return {center - reach, center + reach};
}

}  // namespace engine

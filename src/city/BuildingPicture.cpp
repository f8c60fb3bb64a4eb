/*
 * Makes the icon of a building by rendering its model once into a texture. BuildingPicture keeps
 * the results by type, and calls Draw only for a type that has none yet. Draw sets up a temporary
 * stage far below the scene, fits an orthographic camera to the model's bounds, renders, and
 * removes the stage again.
 */
#include "city/BuildingPicture.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "content/AssetManager.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Sprite.h"

namespace {

constexpr int kSize = 320;                   // pixels
constexpr Vector3 kOutOfSight{0, -3000, 0};  // of the scene's own cameras
constexpr Vector3 kView{30, 45, 0};          // degrees
constexpr float kFarEnough = 60;

Mesh::Box BoundsOf(const SceneObject& model) {
    std::optional<Mesh::Box> bounds;
    for (const auto& renderer : model.GetComponentsInChildren<MeshRenderer>()) {
        const Mesh::Box box = renderer->Bounds();
        // Its empty box would otherwise stretch the bounds to a point where nothing is drawn.
        if (box.min == box.max) continue;  // it only holds others
        if (!bounds) bounds = box;
        bounds->Grow(box.min);
        bounds->Grow(box.max);
    }
    return bounds.value_or(Mesh::Box());
}

// Half of the height that shows all of the box.
float SizeSeen(const Mesh::Box& box, const SceneObject& camera) {
    const Vector3 up = camera.Rotation() * Vector3(0, 1, 0), half = (box.max - box.min) * 0.5f;
    // Half the width of the box as seen along one direction. A box of 10 x 10 x 2 has the half
    // size (5, 5, 1), so the direction (0.6, -0.8, 0) gives 3 + 4 = 7.
    const auto extent = [&](Vector3 way) { return glm::dot(glm::abs(way), half); };
    // The picture is square, so the larger of the two extents fits both ways.
    return std::max(extent(camera.Right()), extent(up));
}

Ref<Sprite> Draw(const Template& model) {
    const auto stage = SceneObject::Create("picture of a building");
    stage->SetPosition(kOutOfSight);
    const Mesh::Box bounds = BoundsOf(*model.Instantiate(stage));

    const auto camera = SceneObject::Create("camera", stage)->AddComponent<Camera>();
    camera->Owner().SetAngles(kView);
    // The angles must be set before this, since Forward depends on them. The distance does not
    // change the size in an orthographic view; it only keeps the model in front of the camera.
    camera->Owner().SetPosition(bounds.Center() - camera->Owner().Forward() * kFarEnough);
    camera->isOrthographic = true;
    camera->orthographicSize = SizeSeen(bounds, camera->Owner());
    camera->clear = Camera::Clear::Color;
    // Fully transparent, so only the building shows on top of the user interface.
    camera->background = {0, 0, 0, 0};
    camera->target = MakeRef<RenderTexture>(kSize, kSize);
    camera->Render();

    const auto picture = MakeRef<Sprite>();
    picture->texture = camera->target;
    picture->area = {0, 0, kSize, kSize};
    // Removed at once, because the next building is drawn at the same spot. The sprite still holds
    // the texture.
    stage->DestroyNow();
    return picture;
}

}  // namespace

Ref<Sprite> BuildingPicture(const Ovren::GDS::BuildingType& type) {
    static std::map<int, Ref<Sprite>> drawn;
    // A reference into a std::map stays valid when other entries are added. A null entry counts as
    // not drawn, so a failed load is tried again on the next call.
    Ref<Sprite>& picture = drawn[type.GetID()];
    if (picture) return picture;
    const auto model = AssetManager::Instance()->LoadPrefab(type.GetModel(), AssetManager::BuildingModle_path);
    // A type without a model falls back to its icon from the atlas.
    picture = model ? Draw(*model)
                    : AssetManager::Instance()->LoadSpriteFromAtlas(type.GetIcon(), AssetManager::Atlas_Building);
    return picture;
}

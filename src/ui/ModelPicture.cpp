#include "ui/ModelPicture.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

namespace {

constexpr int kSize = 320;                   // pixels
constexpr Vector3 kOutOfSight{0, -3000, 0};  // of the scene's own cameras
constexpr float kFarEnough = 60;             // for what is before and behind the model's middle
constexpr float kBesideTheSun = 45;         // where the camera has to look for a well lit model, in degrees

// The upper part of the model, as far as the camera is to show it, in the space of the camera.
Mesh::Box PartSeen(const SceneObject& model, const SceneObject& camera, float shown) {
    std::vector<Vector3> points;
    for (const auto& renderer : model.GetComponentsInChildren<MeshRenderer>())
        if (const auto& mesh = renderer->GetMesh())
            for (const Vector3 point : mesh->positions) points.push_back(renderer->Owner().PointToWorld(point));
    if (points.empty()) return {};

    const auto [lowest, highest] = std::ranges::minmax(points, {}, &Vector3::y);
    const float floor = std::lerp(highest.y, lowest.y, shown);
    std::optional<Mesh::Box> part;
    for (const Vector3 point : points) {
        if (point.y < floor) continue;
        const Vector3 seen = camera.PointToLocal(point);
        if (!part) part = {seen, seen};
        part->Grow(seen);
    }
    return *part;
}

}  // namespace

Ref<Sprite> DrawModel(const Template& model, Vector3 angles, float shown) {
    const auto stage = SceneObject::Create("stage of a picture");
    stage->SetPosition(kOutOfSight);
    const auto camera = SceneObject::Create("camera", stage)->AddComponent<Camera>();
    SceneObject& eye = camera->Owner();
    eye.SetAngles(angles);
    const Mesh::Box part = PartSeen(*model.Instantiate(stage), eye, shown);
    const Vector3 center = part.Center(), size = part.max - part.min;
    eye.SetPosition(eye.PointToWorld({center.x, center.y, center.z - kFarEnough}));

    camera->isOrthographic = true;
    camera->orthographicSize = std::max(size.x, size.y) / 2;
    camera->clear = Camera::Clear::Color;
    camera->background = {0, 0, 0, 0};
    camera->target = MakeRef<RenderTexture>(kSize, kSize);
    stage->SetAngles({0, kBesideTheSun - angles.y, 0});
    camera->Render();

    const auto picture = MakeRef<Sprite>();
    picture->texture = camera->target;
    picture->area = {0, 0, kSize, kSize};
    stage->DestroyNow();
    return picture;
}

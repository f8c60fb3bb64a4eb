#include "city/scene/OverScene.h"

#include "city/scene/ZNRtsCameraController.h"
#include "engine/render/Camera.h"

namespace {

constexpr Vector3 kOutOfSight{-100000, 0, 0};
constexpr float kNear = 34, kFar = 56;  // distances of the camera between which signs shrink
constexpr float kSmallest = 0.62f;      // still large enough for a finger

}  // namespace

void PlaceOverScene(SceneObject& object, Vector3 point) {
    const auto camera = Camera::Main();
    if (!camera) return;
    const Vector3 screen = camera->WorldToScreen(point);
    // The canvas has one world unit for each pixel, so the point's screen position is used as it is. A point behind the
    // camera would appear as a mirror image, so the object is moved out of sight.
    object.SetPosition(screen.z > 0 ? Vector3(screen.x, screen.y, 0) : kOutOfSight);
}

float SignScale() {
    const auto view = ZNRtsCameraController::Instance();
    if (!view) return 1;
    return Lerp(1.f, kSmallest, std::clamp((view->GetDistanceForCamera() - kNear) / (kFar - kNear), 0.f, 1.f));
}

#include "city/scene/OverScene.h"

#include "engine/render/Camera.h"

static constexpr Vector3 kOutOfSight{-100000, 0, 0};

void PlaceOverScene(SceneObject& object, Vector3 point) {
    const auto camera = Camera::Main();
    if (!camera) return;
    const Vector3 screen = camera->WorldToScreen(point);
    // The canvas has one world unit for each pixel, so the point's screen position is used as it is. A point behind the
    // camera would appear as a mirror image, so the object is moved out of sight.
    object.SetPosition(screen.z > 0 ? Vector3(screen.x, screen.y, 0) : kOutOfSight);
}

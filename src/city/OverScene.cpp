#include "city/OverScene.h"

#include "engine/render/Camera.h"

void PlaceOverScene(SceneObject& object, Vector3 point) {
    const auto camera = Camera::Main();
    if (!camera) return;
    const Vector3 screen = camera->WorldToScreen(point);
    object.SetPosition({screen.x, screen.y, 0});  // a world unit of the canvas is a pixel
}

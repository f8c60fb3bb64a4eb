#include "world/map/huds/HudPlacement.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

namespace {

constexpr float kHeightOfNaturalSize = 151, kLargestHud = 1.5f;
// Distance beyond the screen's edge from which HUDs are hidden, as a share of the screen's height.
constexpr float kHudReach = 0.3f;
constexpr Vector3 kParkingPlace{-100000, 0, 0};

}  // namespace

bool HudPlacement::Place(SceneObject& hud, const SceneObject& target, float minScalar) {
    const auto camera = Camera::Main();
    if (!camera) return false;
    const Vector3 point = camera->WorldToScreen(target.Position());
    const Vector2 screen(Screen::Width(), Screen::Height());
    const Vector2 beyond = glm::abs(Vector2(point) - screen / 2.f) - screen / 2.f;
    if (point.z <= 0 || std::max(beyond.x, beyond.y) > screen.y * kHudReach) {
        if (!std::exchange(isParked_, true) || hud.LocalPosition() == Vector3(0)) hud.SetPosition(kParkingPlace);
        return false;
    }
    isParked_ = false;
    // Positions on the canvas are in pixels, so moves up to a hundredth can't be seen. They are left out.
    if (const Vector3 place(point.x, point.y, 0); glm::distance(place, hud.Position()) > 0.01f) hud.SetPosition(place);
    const float scale = std::clamp(kHeightOfNaturalSize / camera->Owner().Position().y, minScalar, kLargestHud);
    if (hud.LocalScale().x != scale) hud.SetLocalScale(Vector3(scale));
    return true;
}

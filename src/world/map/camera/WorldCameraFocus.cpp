/*
 * Moves the world camera to a tile, a pair of tiles or an object, either at once or by a glide
 * through FocusAtLocation. What has to happen after the glide is handed over as a callback, so a
 * jump, a second glide or following starts from there. Following rests on followedTargetDis, the
 * offset between camera and target.
 */
#include "engine/render/Camera.h"
#include "world/map/MapGridManager.h"
#include "world/map/ViewLevel.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"

static constexpr float kOverviewDistance = 600;

// ---- Moving ----

void WorldCameraController::MoveCameraDirect(Vector3 point, bool interruptCurrentTween) {
    // The height of `point` is dropped, so the camera's height comes from GetCameraOffset alone.
    SetPosition(Vector3(point.x, 0, point.z) + GetCameraOffset());
    if (!interruptCurrentTween) return;
    EndFlight();
    _dragVelocity = Vector3(0);
}

void WorldCameraController::MoveCameraDirect(const Msg::WPoint& point) {
    MoveCameraDirect(MapGridManager::Grid2Point(point), /*interruptCurrentTween=*/false);
}

void WorldCameraController::MoveCameraWithFocus(const Msg::WPoint& point) {
    const auto world = WorldMapManager::Instance();
    if (!world) return;
    if (world->IsViewLevel1()) return MoveCameraDirect(point);
    FocusAtLocation(MapGridManager::Grid2Point(point), kCloseDistance,
                    {this, [this, point] { MoveCameraDirect(point); }});
}

void WorldCameraController::ShowTogether(const Msg::WPoint& one, const Msg::WPoint& other) {
    constexpr float kFreeWidth = 0.58f, kFreeHeight = 0.44f;  // the part of the screen without buttons
    const Vector3 from = MapGridManager::Grid2Point(one), way = MapGridManager::Grid2Point(other) - from;
    const auto camera = Owner().GetComponent<Camera>();
    // Widths are turned into screen heights to compare both directions. On 1920x1080, 100 units
    // across become 56.25, and 56.25 / 0.58 is about 97; 40 units along give 40 / 0.44, about 91,
    // so the width decides.
    const float across = std::abs(glm::dot(way, Owner().Right())) * camera->PixelSize().y / camera->PixelSize().x;
    const float along = std::abs(glm::dot(way, Owner().Up()));
    const float height = std::max(across / kFreeWidth, along / kFreeHeight);  // of what the camera has to show
    const float distance = height / (2 * std::tan(camera->fieldOfView * kDegrees / 2));
    // Forward().y is negative while the camera looks down. The quotient is the distance along the
    // line of sight at which the camera reaches the height A2; places too far apart for that leave
    // the camera where it is.
    const float farthest = static_cast<float>(ViewLevel::A2) / -Owner().Forward().y;
    if (distance < farthest) FocusAtLocation(from + way / 2.f, std::max(distance, kCloseDistance));
}

void WorldCameraController::SmoothMoveCameraWithFocus(int gridX, int gridY) {
    const Vector3 place = MapGridManager::Grid2Point(gridX, gridY);
    FocusAtLocation(place, kCloseDistance, {this, [this, place] { FocusAtLocation(place, kOverviewDistance); }});
}

// ---- Following ----

void WorldCameraController::SetFollowTarget(const Handle<SceneObject>& target) {
    if (target == FollowTarget) return;
    FollowTarget = target;
    // Without a target these zeros remain, because ResetFollowTargetDis then changes nothing.
    followOffset = followedTargetDis = Vector3(0);
    ResetFollowTargetDis();
}

void WorldCameraController::SetFollowTargetWithFocus(const Handle<SceneObject>& target) {
    const auto world = WorldMapManager::Instance();
    if (!target || !world) return;
    if (world->IsViewLevel1()) return SetFollowTarget(target);
    FocusAtLocation(target->Position(), kCloseDistance, {this, [this, target] { SetFollowTarget(target); }});
}

void WorldCameraController::ResetFollowTargetDis() {
    if (FollowTarget) followedTargetDis = Owner().Position() - FollowTarget->Position();
}

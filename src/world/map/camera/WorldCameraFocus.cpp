#include "core/ZNTouchManager.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "msg/dataModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"

static constexpr float kOverviewDistance = 600;

// ---- At once ----

void WorldCameraController::MoveCameraDirect(Vector3 point, bool interruptCurrentTween) {
    SetPosition(Vector3(point.x, 0, point.z) + GetCameraOffset());
    if (!interruptCurrentTween) return;
    focusTweener.Kill();
    _dragVelocity = Vector3(0);
}

void WorldCameraController::MoveCameraDirect(const Msg::WPoint& point) {
    MoveCameraDirect(MapGridManager::Grid2Point(point), /*interruptCurrentTween=*/false);
}

// ---- Gliding ----

void WorldCameraController::FocusAtLocation(Vector3 position, float distance, float speedMultiplier,
                                            bool interruptCurrentTween, bool clamped, Action callback,
                                            bool delayCallback) {
    SetTouchEnable(false);
    if (IsFocusActive() && !interruptCurrentTween) return;
    focusTweener.Kill();
    isClickBuild = true;

    _preFocusPos = ZNTouchManager::GroundPositionFromScreenAndYOffGround(
        Vector2(Screen::Width() / 2, Screen::Height() / 2), position.y);
    _preFocusZoom = GetPerspectiveDistance();
    _preFocusSpeed = speedMultiplier;
    cameraPosition = Owner().Position() + (position - _preFocusPos);

    Vector3 end = cameraPosition;
    if (distance > 0 && !camera_->isOrthographic && _preFocusZoom > 0)
        end += Owner().Forward() *
               (_preFocusZoom - std::clamp(distance, minPerspectiveDistancePhone, maxPerspectiveDistancePhone));
    // Beyond the limits it would never arrive.
    if (clamped) end = Limited(end, end.y * angularScale);
    focusTweener.Setup(&Owner(), end, focusSmoothDampTime / speedMultiplier, std::move(callback), delayCallback);
    focusTweener.Clamped = clamped;
}

void WorldCameraController::FocusAtLocation(Vector3 position, float distance, Action callback, bool delayCallback,
                                            float speedMultiplier) {
    FocusAtLocation(position, distance, speedMultiplier, /*interruptCurrentTween=*/true, /*clamped=*/false,
                    std::move(callback), delayCallback);
}

void WorldCameraController::FocusCameraAt(Vector3 position, float distance, Action callback, bool delayCallback,
                                          float speedMultiplier) {
    if (const auto main = OfMainCamera())
        main->FocusAtLocation(position, distance, std::move(callback), delayCallback, speedMultiplier);
}

void WorldCameraController::FocusAtClampedLocation(Vector3 position, float distance) {
    FocusAtLocation(position, distance, 1, /*interruptCurrentTween=*/true, /*clamped=*/true, {}, true);
}

void WorldCameraController::MoveCameraWithFocus(const Msg::WPoint& point) {
    const auto world = WorldMapManager::Instance();
    if (!world) return;
    if (world->IsViewLevel1()) return MoveCameraDirect(point);
    FocusAtLocation(MapGridManager::Grid2Point(point), kCloseDistance,
                    {this, [this, point] { MoveCameraDirect(point); }});
}

void WorldCameraController::SmoothMoveCameraWithFocus(int gridX, int gridY) {
    const Vector3 place = MapGridManager::Grid2Point(gridX, gridY);
    FocusAtLocation(place, kCloseDistance, {this, [this, place] { FocusAtLocation(place, kOverviewDistance); }});
}

void WorldCameraController::ResetOriginFocus() {
    if (!isClickBuild) return;
    SetTouchEnable(false);
    focusTweener.Kill();
    isClickBuild = true;
    focusTweener.Setup(&Owner(), cameraPosition, focusSmoothDampTime, {this, [this] { isClickBuild = false; }}, true);
    focusTweener.Clamped = false;
}

void WorldCameraController::RestorePreFocus() {
    FocusAtLocation(_preFocusPos, _preFocusZoom, Action(), true, _preFocusSpeed);
}

// ---- Following ----

void WorldCameraController::SetFollowTarget(const Handle<SceneObject>& target) {
    if (target == FollowTarget) return;
    FollowTarget = target;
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

#include "battle/screen/CameraController.h"

#include <glm/geometric.hpp>

#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "ui/windows/UIManager.h"

BIND(CameraController, camera, minXValue, maxXValue, minYValue, maxYValue, minZoomY, maxZoomY, moveSpeed, zoomSpeed,
     cameraDeccelerationTime, DragScrollCoefficient, smoothZoom)

namespace {

constexpr float kNeutral = 0.5f;
constexpr float kLongestFrame = 0.1f;  // a stutter must not throw the camera
constexpr float kArrived = 0.1f;
constexpr float kZoomStep = 40;
constexpr float kWheelZoom = 0.35f;  // what one step of a wheel adds

// The part of the ground below a point of the screen.
std::optional<Vector3> GroundAt(const Camera& camera, Vector2 point) {
    return camera.ScreenRay(point).MeetPlane(Vector3(0), {0, 1, 0});
}

}  // namespace

void CameraController::OnCreate() {
    instance_ = this;
    if (!camera) camera = GetComponentInChildren<Camera>();
}

void CameraController::OnFrame() {
    if (PauseUpdateFlag) return;
    if (isMoving) {
        Glide();
    } else if (!ReadZoom()) {
        if (!StopFingerCtrl) ReadDrag();
        Follow();
    }
    const float time = std::min(Clock::DeltaTime(), kLongestFrame);
    Coast(time);
    Zoom(time);
}

// ---- By itself ----

void CameraController::MoveCamera(Vector3 place) {
    mTargetPosition = {place.x, 0, place.z};
    isMoving = true;
}

void CameraController::Glide() {
    const Vector3 from = Owner().Position();
    const float step = glm::length(mTargetPosition - from) / rtsMoveSpeed;
    Owner().SetPosition(MoveTowards(from, mTargetPosition, step));
    if (step < kArrived) isMoving = false;
}

void CameraController::SetFollowTarget(const Handle<SceneObject>& target) {
    if (target == FollowTarget) return;
    FollowTarget = target;
    followedTargetDis = target ? Owner().Position() - target->Position() : Vector3(0);
}

void CameraController::Follow() {
    if (!FollowTarget) return;
    if (FollowTarget->IsActiveInScene())
        Owner().SetPosition(FollowTarget->Position() + followedTargetDis);
    else
        SetFollowTarget(nullptr);
}

// ---- Fingers ----

// Whether fingers zoom in this frame, and so do nothing else.
bool CameraController::ReadZoom() {
    const Input& input = Input::Current();
    const auto touches = input.Touches();
    float wanted = 0;
    if (touches.size() == 2) {
        const Vector2 now = touches[0].position - touches[1].position;
        const Vector2 before = now - touches[0].delta + touches[1].delta;
        const float change = glm::length(now) - glm::length(before);
        if (std::abs(change) <= 0.1f) return false;
        const float strength = std::clamp((std::sqrt(std::abs(change)) + 5) * 0.2f - 1, 0.f, 1.f);
        wanted = (std::copysign(strength, change) + 1) * kNeutral;
    } else if (input.Wheel() != 0 && !UIManager::IsPointerOverUIObject()) {
        wanted = std::clamp(kNeutral + input.Wheel() * kWheelZoom, 0.f, 1.f);
    } else {
        return false;
    }
    zoomTarget = wanted;
    mouseDown = isDragging = false;
    return true;
}

void CameraController::ReadDrag() {
    const auto touches = Input::Current().Touches();
    if (touches.empty() || !touches[0].IsDown()) {
        mouseDown = isDragging = false;
        return;
    }
    const Touch& finger = touches[0];
    if (finger.phase == TouchPhase::Began) {
        mouseDown = !UIManager::IsPointerOverUIObject();
        curMousePosition = finger.position;
        _dragScrollDistance = Vector3(0);
    }
    if (!mouseDown || finger.position == curMousePosition) return;
    isDragging = true;
    const auto from = GroundAt(*camera, curMousePosition), to = GroundAt(*camera, finger.position);
    curMousePosition = finger.position;
    if (!from || !to) return;
    _dragScrollDistance = (*to - *from) * DragScrollCoefficient;
    Pull(*to - *from);
}

// The ground follows the finger.
void CameraController::Pull(Vector3 step) {
    const Vector3 place = Owner().Position() - Vector3(step.x, 0, step.z) * moveSpeed;
    Owner().SetPosition(
        {std::clamp(place.x, minXValue, maxXValue), place.y, std::clamp(place.z, minYValue, maxYValue)});
}

void CameraController::Coast(float time) {
    if (isDragging || glm::length(_dragScrollDistance) < 1e-5f || time <= 0) return;
    _dragScrollDistance = SmoothDamp(_dragScrollDistance, Vector3(0), _dragAcceleration, cameraDeccelerationTime, time);
    Pull(_dragScrollDistance * time / cameraDeccelerationTime);
}

void CameraController::Zoom(float time) {
    if (time <= 0) return;
    zoomRatio = SmoothDamp(zoomRatio, zoomTarget, zoomVelocity, smoothZoom, time);
    zoomTarget = std::lerp(zoomTarget, kNeutral, std::min(time * 10, 1.f));
    if (std::abs(zoomRatio - kNeutral) <= 0.001f) {
        zoomVelocity = 0;
        return;
    }
    const Vector3 place =
        Owner().Position() + camera->Owner().Forward() * (zoomRatio - kNeutral) * kZoomStep * zoomSpeed * time;
    if (place.y > minZoomY && place.y < maxZoomY) Owner().SetPosition(place);
}

#include "city/ZNRtsCameraController.h"

#include <glm/geometric.hpp>

#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "core/ZNTouchManager.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

BIND(ZNRtsCameraController, minDistance, maxDistance, fieldOfViewNear, fieldOfViewFar, focusTime, glideTime, zoomTime,
     glideShare)

namespace {

constexpr float kEdge = 0.035f;        // drags that begin so near to the screen's edge belong to the device
constexpr float kArrived = 0.5f;       // squared distance
constexpr float kLongestFrame = 0.1f;  // a stutter must not throw the camera
constexpr double kLostDrag = 1;        // a drag ends by itself when nothing more is heard of it

void SetSceneTouch(bool isOn) {
    if (const auto state = ZNGameState::Instance()) state->SetTouchEnable(isOn);
}

}  // namespace

void ZNRtsCameraController::OnStart() {
    camera_ = GetComponent<Camera>();
    slope_ = 1 / std::max(0.01f, std::abs(Owner().Forward().y));
    usualHeight_ = Owner().Position().y;
    returnPosition_ = Owner().Position();
}

Vector3 ZNRtsCameraController::GetCameraFocus(Vector2 offset) const {
    return ZNTouchManager::GroundPositionFromScreenAndYOffGround(Screen::Size() / 2.f + offset);
}

void ZNRtsCameraController::SetSpaceLimit(Vector3 min, Vector3 max) {
    limitMin_ = min;
    limitMax_ = max;
}

// Keeps the ground in the middle of the screen within the limits.
Vector3 ZNRtsCameraController::SetPosition(Vector3 position) {
    const Vector3 toGround = Owner().Forward() * (position.y * slope_);
    position.x = std::clamp(position.x, limitMin_.x - toGround.x, limitMax_.x - toGround.x);
    position.z = std::clamp(position.z, limitMin_.y - toGround.z, limitMax_.y - toGround.z);
    Owner().SetPosition(position);
    return position;
}

// ---- Moves to a place

void ZNRtsCameraController::FocusAtLocation(Vector3 position, float distance, std::function<void()> callback,
                                            Callback when, float speed) {
    EndMove();
    Vector3 end = Owner().Position() + position -
                  ZNTouchManager::GroundPositionFromScreenAndYOffGround(Screen::Size() / 2.f, position.y);
    returnPosition_ = end + Owner().Forward() * (GetPerspectiveDistance() - GetDistanceForCamera());
    if (distance > 0)
        end += Owner().Forward() * (GetPerspectiveDistance() - std::clamp(distance, minDistance, maxDistance));
    const bool isLater = when == Callback::OnArrival;
    StartMove(end, focusTime / speed, isLater ? callback : nullptr);
    if (!isLater && callback) callback();
}

void ZNRtsCameraController::ResetOriginFocus() {
    EndMove();
    StartMove(returnPosition_, focusTime, nullptr);
}

void ZNRtsCameraController::StartMove(Vector3 end, float time, std::function<void()> callback) {
    SetSceneTouch(false);
    glide_ = Vector3(0);
    isMoving_ = true;
    moveEnd_ = end;
    moveTime_ = time;
    moveCallback_ = std::move(callback);
}

void ZNRtsCameraController::EndMove() {
    if (!isMoving_) return;
    isMoving_ = false;
    moveVelocity_ = Vector3(0);
    SetSceneTouch(true);
    if (const auto callback = std::exchange(moveCallback_, nullptr)) callback();
}

void ZNRtsCameraController::Move() {
    const Vector3 position = SmoothDamp(Owner().Position(), moveEnd_, moveVelocity_, moveTime_, Clock::DeltaTime());
    Owner().SetPosition(position);
    const Vector3 rest = moveEnd_ - position;
    if (glm::dot(rest, rest) < kArrived) EndMove();
}

// ---- Fingers

bool ZNRtsCameraController::HandleGesture(const ZNGestureEvent& gesture) {
    const auto* drag = gesture.As<ZNDragEvent>();
    if (gesture.Phase == GesturePhase::End) {
        if (drag && isDragging_) glide_ = {dragStep_.x * glideShare, glide_.y, dragStep_.z * glideShare};
        EndDrag();
        return drag != nullptr;
    }
    EndMove();
    if (drag) Drag(*drag);
    const auto* pinch = gesture.As<ZNPinchEvent>();
    if (pinch) Pinch(*pinch);
    return drag || pinch;
}

void ZNRtsCameraController::Drag(const ZNDragEvent& drag) {
    OvrenEventManager::SendMessage(EventName::StartDragScreen);
    CancelCall(&ZNRtsCameraController::EndDrag);
    CallAfter(kLostDrag, &ZNRtsCameraController::EndDrag);
    if (isDragIgnored_) return;
    if (!isDragging_) {
        const Vector2 edge = Screen::Size() * kEdge, far = Screen::Size() - edge;
        isDragging_ =
            drag.Position.x > edge.x && drag.Position.y > edge.y && drag.Position.x < far.x && drag.Position.y < far.y;
        isDragIgnored_ = !isDragging_;
        glide_ = dragStep_ = Vector3(0);
        return;
    }
    const Vector3 step = GetCameraFocus() - GetCameraFocus(drag.Delta);
    if (step != Vector3(0)) dragStep_ = step;
    UpdatePosition(step);
}

void ZNRtsCameraController::EndDrag() {
    CancelCall(&ZNRtsCameraController::EndDrag);
    if (isDragging_ || isDragIgnored_) OvrenEventManager::SendMessage(EventName::EndDragScreen);
    isDragging_ = isDragIgnored_ = false;
}

void ZNRtsCameraController::Pinch(const ZNPinchEvent& pinch) {
    if (pinch.CurrentDistance <= 0) return;
    zoomTarget_ = std::clamp((pinch.CurrentDistance - pinch.DistanceDelta) / pinch.CurrentDistance, 0.85f, 1.15f);
}

// ---- Every frame

void ZNRtsCameraController::OnLateFrame() {
    TellMoves();
    if (isMoving_) Move();
    const float deltaTime = std::min(Clock::DeltaTime(), kLongestFrame);
    Zoom(deltaTime);
    Glide(deltaTime);
    if (!camera_) return;
    const float part = InverseLerp(minDistance, maxDistance, GetPerspectiveDistance());
    camera_->fieldOfView = Lerp(fieldOfViewNear, fieldOfViewFar, part);
}

void ZNRtsCameraController::TellMoves() {
    const bool moves = isMoving_ || isDragging_;
    if (moves == isMoveTold_) return;
    isMoveTold_ = moves;
    OvrenEventManager::SendMessage(moves ? EventName::StartCameraMove : EventName::EndCameraMove, moves);
}

// The target goes back to 1 by itself, so only fingers that move go on zooming.
void ZNRtsCameraController::Zoom(float deltaTime) {
    zoom_ = SmoothDamp(zoom_, zoomTarget_, zoomVelocity_, zoomTime, deltaTime);
    if (std::abs(1 - zoom_) > 0.001f) {
        const float now = GetPerspectiveDistance();
        usualHeight_ = UpdatePosition(Owner().Forward() * (now - std::clamp(now * zoom_, minDistance, maxDistance))).y;
    }
    zoomTarget_ += (1 - zoomTarget_) * std::min(deltaTime * 10, 1.f);
}

void ZNRtsCameraController::Glide(float deltaTime) {
    if (isDragging_ || glide_ == Vector3(0)) return;
    glide_ = SmoothDamp(glide_, Vector3(0), glideChange_, glideTime, deltaTime);
    if (glm::dot(glide_, glide_) < 1e-6f) glide_ = Vector3(0);
    UpdatePosition(glide_);
}

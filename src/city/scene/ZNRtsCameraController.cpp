#include "city/scene/ZNRtsCameraController.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "core/InputSystem.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "core/ZNTouchManager.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/SceneCover.h"
#include "ui/windows/UIManager.h"

BIND(ZNRtsCameraController, minDistance, maxDistance, fieldOfViewNear, fieldOfViewFar, focusTime, glideTime)

namespace {

constexpr float kEdge = 0.035f;        // drags that begin so near to the screen's edge belong to the device
constexpr float kArrived = 0.5f;       // squared distance, from which nobody has to wait any longer
constexpr float kAtRest = 0.0004f;     // squared distance or speed
constexpr float kLongestFrame = 0.1f;  // a stutter must not throw the camera
constexpr double kLostFingers = 1;     // a gesture ends by itself when nothing more is heard of it
constexpr float kGroundGives = 7, kHeightGives = 8;  // how far fingers can pull beyond the limits
constexpr float kMemory = 0.05f;                     // seconds of a drag that count for how fast it was
constexpr float kBrake = 0.05f, kReturn = 0.12f;     // seconds in which it slows down beyond the limits, and is back
constexpr float kWheelStep = 0.86f, kWheelTime = 0.09f;

// Beyond a limit the view follows the fingers less and less.
float Yield(float wanted, float min, float max, float most) {
    const float inside = std::clamp(wanted, min, max), beyond = wanted - inside;
    return inside + beyond * most / (most + std::abs(beyond));
}

// What they want when this is seen.
float Unyield(float seen, float min, float max, float most) {
    const float inside = std::clamp(seen, min, max), beyond = seen - inside;
    return inside + beyond * most / std::max(most - std::abs(beyond), 0.1f);
}

Vector3 GroundAt(Vector2 point) { return ZNTouchManager::GroundPositionFromScreenAndYOffGround(point); }

bool IsNearEdge(Vector2 point) {
    const Vector2 edge = Screen::Size() * kEdge, far = Screen::Size() - edge;
    return point.x <= edge.x || point.y <= edge.y || point.x >= far.x || point.y >= far.y;
}

// Then the camera is not the player's.
bool IsTutorialOn() {
    const auto player = Model<PlayerInfoModel>();
    return player && player->GetPlayerInfo() && (player->GetFTE() || player->InOpeningFtue);
}

void SetSceneTouch(bool isOn) {
    if (const auto state = ZNGameState::Instance()) state->SetTouchEnable(isOn);
}

bool IsSceneTouched() {
    const auto& state = ZNGameState::Instance();
    const auto& input = InputSystem::Instance();
    return state && state->TouchEnable() && input && input->IsActive() && !UIManager::IsPointerOverUIObject();
}

}  // namespace

void ZNRtsCameraController::OnStart() {
    camera_ = GetComponent<Camera>();
    SceneCover::SetCityCamera(camera_);
    slope_ = 1 / std::max(0.01f, std::abs(Owner().Forward().y));
    usualHeight_ = Owner().Position().y;
}

Vector3 ZNRtsCameraController::GetCameraFocus() const {
    return Owner().Position() + Owner().Forward() * GetPerspectiveDistance();
}

void ZNRtsCameraController::Show(Vector3 focus, float distance) {
    Owner().SetPosition(focus - Owner().Forward() * distance);
    if (camera_) camera_->fieldOfView = Lerp(fieldOfViewNear, fieldOfViewFar, 1 - GetNearness());
}

void ZNRtsCameraController::SetSpaceLimit(Vector3 min, Vector3 max) {
    limitMin_ = {min.x, 0, min.y};
    limitMax_ = {max.x, 0, max.y};
}

Vector3 ZNRtsCameraController::Inside(Vector3 focus) const { return glm::clamp(focus, limitMin_, limitMax_); }

// ---- Fingers

bool ZNRtsCameraController::HandleGesture(const ZNGestureEvent& gesture) {
    const auto* drag = gesture.As<ZNDragEvent>();
    const auto* pinch = gesture.As<ZNPinchEvent>();
    if (gesture.Phase == GesturePhase::End) {
        if (pinch) glide_ = Vector3(0);
        LetGo();
        return drag != nullptr;
    }
    if (gesture.Is<ZNFingerDownEvent>()) {  // stops whatever moves
        glide_ = Vector3(0);
        isWheelTurning_ = false;
        StopMove();
    }
    if (drag || pinch) StopMove();
    if (drag) Drag(*drag);
    if (pinch) Pinch(*pinch);
    return drag || pinch;
}

void ZNRtsCameraController::Drag(const ZNDragEvent& drag) {
    OvrenEventManager::SendMessage(EventName::StartDragScreen);
    CancelCall(&ZNRtsCameraController::LetGo);
    CallAfter(kLostFingers, &ZNRtsCameraController::LetGo);
    if (isDragIgnored_ || IsTutorialOn()) return;
    if (isHeld_) return PullTo(drag.Position, wantedDistance_);
    isDragIgnored_ = IsNearEdge(drag.Position);
    if (!isDragIgnored_) TakeHold(drag.Position);
}

void ZNRtsCameraController::Pinch(const ZNPinchEvent& pinch) {
    if (pinch.CurrentDistance <= 0 || IsTutorialOn()) return;
    CancelCall(&ZNRtsCameraController::LetGo);
    CallAfter(kLostFingers, &ZNRtsCameraController::LetGo);
    if (!isHeld_ || pinch.Phase == GesturePhase::Begin) TakeHold(pinch.Position);
    const float before = pinch.CurrentDistance - pinch.DistanceDelta;
    const float change = std::clamp(before / pinch.CurrentDistance, 0.85f, 1.15f);
    PullTo(pinch.Position, std::max(wantedDistance_ * change, 1.f));
    usualHeight_ = std::clamp(GetPerspectiveDistance(), minDistance, maxDistance) / slope_;
}

void ZNRtsCameraController::TakeHold(Vector2 point) {
    isHeld_ = true;
    isLed_ = mayReturn_ = isWheelTurning_ = false;
    const Vector3 focus = lastFocus_ = GetCameraFocus();
    glide_ = Vector3(0);
    wantedDistance_ = Unyield(GetPerspectiveDistance(), minDistance, maxDistance, kHeightGives);
    const Vector3 wanted(Unyield(focus.x, limitMin_.x, limitMax_.x, kGroundGives), 0,
                         Unyield(focus.z, limitMin_.z, limitMax_.z, kGroundGives));
    held_ = GroundAt(point) + wanted - focus;
}

// Moves the view until the held ground lies under this point of the screen.
void ZNRtsCameraController::PullTo(Vector2 point, float distance) {
    wantedDistance_ = distance;
    const float seen = Yield(distance, minDistance, maxDistance, kHeightGives);
    const Vector3 focus = GetCameraFocus();
    Show(focus, seen);
    const Vector3 wanted = held_ - (GroundAt(point) - focus);
    Show({Yield(wanted.x, limitMin_.x, limitMax_.x, kGroundGives), 0,
          Yield(wanted.z, limitMin_.z, limitMax_.z, kGroundGives)},
         seen);
}

void ZNRtsCameraController::LetGo() {
    CancelCall(&ZNRtsCameraController::LetGo);
    if (isHeld_ || isDragIgnored_) OvrenEventManager::SendMessage(EventName::EndDragScreen);
    isHeld_ = isDragIgnored_ = false;
}

// A mouse has no second finger, but a wheel.
void ZNRtsCameraController::TurnWheel(float time) {
    const Input& input = Input::Current();
    if (input.Wheel() != 0 && !isHeld_ && IsSceneTouched() && !IsTutorialOn()) {
        const float from = isWheelTurning_ ? wheelDistance_ : GetPerspectiveDistance();
        StopMove();
        TakeHold(input.PointerPosition());
        isHeld_ = false;
        isWheelTurning_ = true;
        wheelPoint_ = input.PointerPosition();
        wheelDistance_ = std::clamp(from * std::pow(kWheelStep, input.Wheel()), minDistance, maxDistance);
        usualHeight_ = wheelDistance_ / slope_;
    }
    if (!isWheelTurning_) return;
    PullTo(wheelPoint_, SmoothDamp(GetPerspectiveDistance(), wheelDistance_, wheelVelocity_, kWheelTime, time));
    isWheelTurning_ = std::abs(GetPerspectiveDistance() - wheelDistance_) > 0.02f;
}

// ---- Flights

void ZNRtsCameraController::FocusAtLocation(Vector3 position, float distance, std::function<void()> callback,
                                            Callback when, float speed) {
    StopMove();
    LetGo();
    Vector3 end = position - Owner().Forward() * ((Owner().Position().y - position.y) * slope_);
    returnPosition_ = end + Owner().Forward() * (GetPerspectiveDistance() - GetDistanceForCamera());
    if (distance > 0)
        end += Owner().Forward() * (GetPerspectiveDistance() - std::clamp(distance, minDistance, maxDistance));
    const bool isLater = when == Callback::OnArrival;
    mayReturn_ = true;
    StartMove(end, focusTime / speed, isLater ? callback : nullptr);
    if (!isLater && callback) callback();
}

void ZNRtsCameraController::ResetOriginFocus() {
    if (!std::exchange(mayReturn_, false)) return;
    StopMove();
    StartMove(returnPosition_, focusTime, nullptr);
}

void ZNRtsCameraController::StartMove(Vector3 end, float time, std::function<void()> callback) {
    if (callback) SetSceneTouch(false);
    glide_ = Vector3(0);
    isWheelTurning_ = false;
    isMoving_ = isLed_ = true;
    moveEnd_ = end;
    moveTime_ = time;
    moveCallback_ = std::move(callback);
}

void ZNRtsCameraController::StopMove() {
    if (!std::exchange(isMoving_, false)) return;
    moveVelocity_ = Vector3(0);
    Arrive();
}

void ZNRtsCameraController::Arrive() {
    const auto callback = std::exchange(moveCallback_, nullptr);
    if (!callback) return;
    SetSceneTouch(true);
    callback();
}

// Another scene comes, and nobody arrives any more.
void ZNRtsCameraController::OnDestroy() {
    if (moveCallback_) SetSceneTouch(true);
}

void ZNRtsCameraController::Move() {
    const Vector3 position = SmoothDamp(Owner().Position(), moveEnd_, moveVelocity_, moveTime_, Clock::DeltaTime());
    Owner().SetPosition(position);
    const Vector3 rest = moveEnd_ - position;
    const float distance = glm::dot(rest, rest);
    if (distance < kAtRest) isMoving_ = false;
    if (distance < kArrived) Arrive();
}

// ---- Every frame

void ZNRtsCameraController::OnLateFrame() {
    TellMoves();
    const float time = std::min(Clock::DeltaTime(), kLongestFrame);
    if (time <= 0) return;
    if (isMoving_)
        Move();
    else if (isHeld_)
        FollowFingers(time);
    else
        Glide(time);
    TurnWheel(time);
    if (camera_) camera_->fieldOfView = Lerp(fieldOfViewNear, fieldOfViewFar, 1 - GetNearness());
}

void ZNRtsCameraController::TellMoves() {
    const bool moves = isMoving_ || isHeld_;
    if (moves == isMoveTold_) return;
    isMoveTold_ = moves;
    OvrenEventManager::SendMessage(moves ? EventName::StartCameraMove : EventName::EndCameraMove, moves);
}

// A finger that has come to rest before it lifts leaves the view at rest.
void ZNRtsCameraController::FollowFingers(float time) {
    const Vector3 focus = GetCameraFocus();
    glide_ = Lerp(glide_, (focus - lastFocus_) / time, 1 - std::exp(-time / kMemory));
    lastFocus_ = focus;
}

void ZNRtsCameraController::Glide(float time) {
    const Vector3 before = GetCameraFocus();
    const float distance = GetPerspectiveDistance();
    Vector3 focus = before + glide_ * time;
    const bool isOutside = !isLed_ && Inside(focus) != focus;
    glide_ *= std::exp(-time / (isOutside ? kBrake : glideTime));
    if (glm::dot(glide_, glide_) < kAtRest) glide_ = Vector3(0);
    float end = distance;
    if (!isLed_) {
        const float part = 1 - std::exp(-time / kReturn);
        focus = Lerp(focus, Inside(focus), part);
        end = Lerp(distance, std::clamp(distance, minDistance, maxDistance), part);
    }
    if (focus != before || end != distance) Show(focus, end);
}

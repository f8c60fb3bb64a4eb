#include "city/scene/ZNRtsCameraController.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "core/AppState.h"
#include "core/InputSystem.h"
#include "core/OvrenDebug.h"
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

BIND(ZNRtsCameraController, cameraDeccelerationTime, DragScrollCoefficient, focusSmoothDampTime, cameraFOVatMaxDist,
     cameraFOVatMinDist, smoothZoom, ZoomSpeed, maxOrthographicSize, minOrthographicSize, maxPerspectiveDistancePhone,
     minPerspectiveDistancePhone, clampType, SpaceLimitMax, SpaceLimitMin, downBoundsMaxPhone, downBoundsMinPhone,
     upBoundsMaxPhone, upBoundsMinPhone, leftBoundsMaxPhone, leftBoundsMinPhone, rightBoundsMaxPhone,
     rightBoundsMinPhone)

namespace {

constexpr float edgeOfScreenOffset = 0.035f;  // drags that begin so near to the screen's edge belong to the device
constexpr float kArrived = 0.5f;              // squared distance
constexpr float kLongestFrame = 0.1f;         // a stutter must not throw the camera
constexpr double kLostFinger = 1;             // a drag ends by itself when nothing more is heard of it
constexpr float kMostZoom = 0.15f, kZoomRelaxes = 10, kWheelStep = 0.15f;

Vector2 MiddleOfScreen() { return glm::floor(Screen::Size() / 2.f); }

bool IsNearEdge(Vector2 point) {
    const Vector2 edge = glm::floor(Screen::Size() * edgeOfScreenOffset), far = Screen::Size() - edge;
    return point.x <= edge.x || point.y <= edge.y || point.x >= far.x || point.y >= far.y;
}

Handle<ZNRtsCameraController> OfMainCamera() {
    const auto camera = Camera::Main();
    return camera ? camera->GetComponent<ZNRtsCameraController>() : nullptr;
}

// Then the camera is not the player's.
bool IsTutorialOn() {
    const auto player = Model<PlayerInfoModel>();
    return player && player->GetPlayerInfo() && (player->GetFTE() || player->InOpeningFtue);
}

void SetSceneTouch(bool isOn) {
    if (const auto state = AppState::GameState) state->SetTouchEnable(isOn);
}

bool IsSceneTouched() {
    const auto& state = AppState::GameState;
    const auto& input = InputSystem::Instance();
    return state && state->TouchEnable() && input && input->IsActive() && !UIManager::IsPointerOverUIObject();
}

}  // namespace

void ZNRtsCameraController::OnCreate() { camera_ = GetComponent<Camera>(); }

void ZNRtsCameraController::OnStart() {
    if (instance_) {
        OvrenDebug::LogError("Destroying duplicate camera instances when loading multiple scenes... " + Name());
        return Owner().Destroy();
    }
    instance_ = this;
    SceneCover::SetCityCamera(camera_);
    minPerspectiveDistance = minPerspectiveDistancePhone;
    maxPerspectiveDistance = maxPerspectiveDistancePhone;
    angularScale = 1 / std::max(0.01f, std::abs(Owner().Forward().y));
    originCameraPosition = Owner().Position();
    SetSceneTouch(true);
}

// Another scene comes, and the flight will never end.
void ZNRtsCameraController::OnDestroy() {
    if (focusTweener.Active) SetSceneTouch(true);
}

// ---- Where it stands

float ZNRtsCameraController::GetNormalizedDistance() {
    const auto view = OfMainCamera();
    return view
               ? InverseLerp(view->minPerspectiveDistance, view->maxPerspectiveDistance, view->GetPerspectiveDistance())
               : 0;
}

float ZNRtsCameraController::GetNonNormalizedDistance(float t) {
    const auto view = OfMainCamera();
    return view ? Lerp(view->minPerspectiveDistance, view->maxPerspectiveDistance, std::clamp(t, 0.f, 1.f)) : 0;
}

float ZNRtsCameraController::GetScalar(float distance) const {
    return 1 - (distance - minPerspectiveDistance) / (maxPerspectiveDistance - minPerspectiveDistance);
}

Vector3 ZNRtsCameraController::GetCameraFocus(Vector3 screenOffset) const {
    return ZNTouchManager::GroundPositionFromScreenAndYOffGround(MiddleOfScreen() + Vector2(screenOffset));
}

void ZNRtsCameraController::setTransformPosition(Vector3 position) {
    _dragVelocity = Vector3(0);
    Owner().SetPosition(position);
}

void ZNRtsCameraController::SetSpaceLimit(Vector3 min, Vector3 max) {
    SpaceLimitMin = min;
    SpaceLimitMax = max;
}

Vector3 ZNRtsCameraController::SetPosition(Vector3 position) {
    if (clampType == ClampType::Manual) position = InsideDiamond(position);
    if (clampType == ClampType::IsoWorld) {
        const Vector3 view = Owner().Forward() * (position.y * angularScale);
        position.x = std::clamp(position.x, SpaceLimitMin.x - view.x, SpaceLimitMax.x - view.x);
        position.z = std::clamp(position.z, SpaceLimitMin.y - view.z, SpaceLimitMax.y - view.z);
    }
    Owner().SetPosition(position);
    return position;
}

Vector3 ZNRtsCameraController::InsideDiamond(Vector3 position) const {
    const float nearness = InverseLerp(maxPerspectiveDistance, minPerspectiveDistance, position.y * angularScale);
    const Vector3 flat(1, 0, 1);
    const Vector3 right = glm::normalize(Owner().Right() * flat), ahead = glm::normalize(Owner().Forward() * flat);
    const float p = glm::dot(position, right), q = glm::dot(position, ahead);
    const float a = std::clamp(p - q, Lerp(leftBoundsMaxPhone, leftBoundsMinPhone, nearness),
                               Lerp(rightBoundsMaxPhone, rightBoundsMinPhone, nearness));
    const float b = std::clamp(p + q, Lerp(downBoundsMaxPhone, downBoundsMinPhone, nearness),
                               Lerp(upBoundsMaxPhone, upBoundsMinPhone, nearness));
    return Vector3(0, position.y, 0) + right * ((a + b) / 2) + ahead * ((b - a) / 2);
}

// ---- Fingers

bool ZNRtsCameraController::HandleGesture(const ZNGestureEvent& gesture) {
    const auto* drag = gesture.As<ZNDragEvent>();
    if (gesture.Phase == GesturePhase::End) {
        ResetDragScreen();
        if (!drag) return false;
        _dragVelocity.x = _dragScrollDistance.x * DragScrollCoefficient;
        _dragVelocity.z = _dragScrollDistance.z * DragScrollCoefficient;
        return true;
    }
    focusTweener.Kill();
    if (const auto* pinch = gesture.As<ZNPinchEvent>()) {
        const float gap = pinch->CurrentDistance;
        if (gap > 0)
            zoomTarget = std::clamp((gap - ZoomSpeed * pinch->DistanceDelta) / gap, 1 - kMostZoom, 1 + kMostZoom);
        return true;
    }
    if (!drag) return false;
    OvrenEventManager::SendMessage(EventName::StartDragScreen);
    CancelCall(&ZNRtsCameraController::ResetDragScreen);
    CallAfter(kLostFinger, &ZNRtsCameraController::ResetDragScreen);
    Drag(*drag);
    return true;
}

void ZNRtsCameraController::Drag(const ZNDragEvent& drag) {
    if (isDragging) {
        _dragVelocity = GetCameraFocus() - GetCameraFocus(Vector3(drag.Delta, 0));
        if (_dragVelocity != Vector3(0)) _dragScrollDistance = _dragVelocity;
        UpdatePosition(_dragVelocity);
    } else if (!isDragCancelled && !IsTutorialOn()) {
        isDragCancelled = IsNearEdge(drag.Position);
        isDragging = !isDragCancelled;
        if (isDragging) _dragVelocity = Vector3(0);
    }
}

void ZNRtsCameraController::ResetDragScreen() {
    OvrenEventManager::SendMessage(EventName::EndDragScreen);
    isDragCancelled = isDragging = false;
}

void ZNRtsCameraController::CancleResetDragScreen() {
    CancelCall(&ZNRtsCameraController::ResetDragScreen);
    ResetDragScreen();
}

// A mouse has no second finger, but a wheel. The ratio counts in every frame until it has relaxed.
void ZNRtsCameraController::TurnWheel(float time) {
    const float turn = Input::Current().Wheel();
    if (turn == 0 || !IsSceneTouched()) return;
    focusTweener.Kill();
    zoomTarget = std::clamp(zoomTarget - turn * kWheelStep * time * kZoomRelaxes, 1 - kMostZoom, 1 + kMostZoom);
}

// ---- Flights

void ZNRtsCameraController::FocusAtLocation(Vector3 position, float distance, Action callback, bool delayCallback,
                                            float speedMultiplier, bool isRecord) {
    recordLastPos = isRecord;
    FocusAtLocation(position, distance, speedMultiplier, /*interruptCurrentTween=*/true, /*clamped=*/false,
                    std::move(callback), delayCallback);
}

void ZNRtsCameraController::FocusAtLocation(Vector3 position, float distance, float speedMultiplier,
                                            bool interruptCurrentTween, bool clamped, Action callback,
                                            bool delayCallback) {
    SetSceneTouch(false);
    if (focusTweener.Active && !interruptCurrentTween) return;
    focusTweener.Kill();
    isClickBuild = true;
    _preFocusPos = ZNTouchManager::GroundPositionFromScreenAndYOffGround(MiddleOfScreen(), position.y);
    _preFocusSpeed = speedMultiplier;
    _preFocusZoom = GetPerspectiveDistance();
    Vector3 end = cameraPosition = Owner().Position() + (position - _preFocusPos);
    if (distance > 0 && !camera_->isOrthographic && _preFocusZoom > 0)
        end +=
            Owner().Forward() * (_preFocusZoom - std::clamp(distance, minPerspectiveDistance, maxPerspectiveDistance));
    focusTweener.Setup(Owner(), end, focusSmoothDampTime / speedMultiplier, std::move(callback), delayCallback);
    focusTweener.Clamped = clamped;
}

void ZNRtsCameraController::FocusCameraAt(Vector3 position, float distance, Action callback, bool delayCallback,
                                          float speedMultiplier) {
    if (const auto view = OfMainCamera())
        view->FocusAtLocation(position, distance, std::move(callback), delayCallback, speedMultiplier);
}

void ZNRtsCameraController::FocusAtClampedLocation(Vector3 position, float distance) {
    FocusAtLocation(position, distance, 1, /*interruptCurrentTween=*/true, /*clamped=*/true, {}, true);
}

void ZNRtsCameraController::RestorePreFocus() {
    FocusAtLocation(_preFocusPos, _preFocusZoom, _preFocusSpeed, /*interruptCurrentTween=*/true, /*clamped=*/false, {},
                    true);
}

void ZNRtsCameraController::ResetOriginFocus() {
    if (!isClickBuild) return;
    SetSceneTouch(false);
    focusTweener.Kill();
    isClickBuild = true;
    focusTweener.Setup(
        Owner(), recordLastPos ? cameraPosition : Owner().Position(), focusSmoothDampTime,
        [this] { isClickBuild = false; }, /*delayCallback=*/true);
    focusTweener.Clamped = false;
}

void ZNRtsCameraController::ZoomTweener::Setup(SceneObject& moved, Vector3 end, float smoothTime, Action callback,
                                               bool delayCallback) {
    moved_ = &moved;
    end_ = end;
    smoothTime_ = smoothTime;
    callback_ = std::move(callback);
    Active = true;
    if (callback_ && !delayCallback) std::exchange(callback_, nullptr)();
}

void ZNRtsCameraController::ZoomTweener::Step() {
    moved_->SetPosition(SmoothDamp(moved_->Position(), end_, velocity_, smoothTime_, Clock::DeltaTime()));
    const Vector3 rest = end_ - moved_->Position();
    if (glm::dot(rest, rest) < kArrived) Kill();
}

void ZNRtsCameraController::ZoomTweener::Kill() {
    if (!std::exchange(Active, false)) return;
    if (callback_) std::exchange(callback_, nullptr)();
    SetSceneTouch(true);
}

// ---- Every frame

void ZNRtsCameraController::OnLateFrame() {
    if (instance_.Get() != this) return;
    TellMoves();
    const float time = std::min(Clock::DeltaTime(), kLongestFrame);
    if (time <= 0) return;
    if (focusTweener.Active) {
        focusTweener.Step();
        if (focusTweener.Clamped) UpdatePosition(Vector3(0));
    }
    TurnWheel(time);
    Zoom(time);
    camera_->fieldOfView = Lerp(cameraFOVatMinDist, cameraFOVatMaxDist, GetNormalizedDistance());
    if (_dragVelocity == Vector3(0) || isDragging) return;
    _dragVelocity = SmoothDamp(_dragVelocity, Vector3(0), _dragAcceleration, cameraDeccelerationTime, time);
    if (glm::length(_dragVelocity) < 0.00001f) _dragVelocity = Vector3(0);
    UpdatePosition(_dragVelocity);
}

void ZNRtsCameraController::TellMoves() {
    const bool isBoth = focusTweener.Active && isDragging;
    if ((focusTweener.Active || isDragging) && !isStartDragging) {
        isStartDragging = true;
        if (isBoth) OvrenEventManager::SendMessage(EventName::StartCameraMove, true);
    } else if (isStartDragging && !isBoth) {
        isStartDragging = false;
        OvrenEventManager::SendMessage(EventName::EndCameraMove);
    }
}

// The target relaxes, so a pinch has to keep moving to keep zooming.
void ZNRtsCameraController::Zoom(float time) {
    zoomRatio = SmoothDamp(zoomRatio, zoomTarget, zoomVelocity, smoothZoom, time);
    if (std::abs(1 - zoomRatio) <= 0.001f) {
        zoomVelocity = 0;
    } else if (camera_->isOrthographic) {
        camera_->orthographicSize =
            std::clamp(camera_->orthographicSize * zoomRatio, minOrthographicSize, maxOrthographicSize);
    } else {
        const float distance = GetPerspectiveDistance();
        const float wanted = std::clamp(distance * zoomRatio, minPerspectiveDistance, maxPerspectiveDistance);
        originCameraPosition = UpdatePosition(Owner().Forward() * (distance - wanted));
    }
    zoomTarget += (1 - zoomTarget) * std::min(time * kZoomRelaxes, 1.f);
}

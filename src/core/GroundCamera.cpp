#include "core/GroundCamera.h"

#include <glm/common.hpp>

#include "core/InputSystem.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "core/ZNTouchManager.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "engine/render/Camera.h"

BIND(GroundCamera, clampType, maxPerspectiveDistancePhone, minPerspectiveDistancePhone, upBoundsMaxPhone,
     upBoundsMinPhone, downBoundsMaxPhone, downBoundsMinPhone, leftBoundsMaxPhone, leftBoundsMinPhone,
     rightBoundsMaxPhone, rightBoundsMinPhone, cameraFOVatMaxDist, cameraFOVatMinDist, maxOrthographicSize,
     minOrthographicSize, cameraDeccelerationTime, focusSmoothDampTime, smoothZoom, DragScrollCoefficient, ZoomSpeed,
     SpaceLimitMax, SpaceLimitMin)

namespace {

// A drag that begins this close to an edge belongs to the device; share of the screen's size.
constexpr float edgeOfScreenOffset = 0.035f;
constexpr float kArrived = 0.5f;       // squared distance from the target at which a flight ends
constexpr float kLongestFrame = 0.1f;  // seconds; longer frames count as this, so that the camera doesn't jump
constexpr double kLostFinger = 1;      // seconds without an event after which a drag ends by itself
constexpr float kMaxZoom = 0.15f;      // largest change of the distance in one frame, as a share of it
constexpr float kStillZoom = 0.001f, kZoomRelaxes = 10;

Vector2 MiddleOfScreen() { return glm::floor(Screen::Size() / 2.f); }

bool IsNearEdge(Vector2 point) {
    const Vector2 edge = glm::floor(Screen::Size() * edgeOfScreenOffset), far = Screen::Size() - edge;
    return point.x <= edge.x || point.y <= edge.y || point.x >= far.x || point.y >= far.y;
}

// Limits a value to a range. If the lower limit is above the upper one, returns the lower one; std::clamp must not be
// called with such limits.
float HeldBetween(float value, float least, float most) { return std::max(least, std::min(value, most)); }

bool IsZero(Vector3 way) { return glm::dot(way, way) < 1e-10f; }

// Returns the horizontal part of a direction, with a length of 1; zero if the direction points straight up or down.
Vector3 Flat(Vector3 direction) {
    direction.y = 0;
    return IsZero(direction) ? Vector3(0) : glm::normalize(direction);
}

bool IsSceneTouched() {
    const auto& input = InputSystem::Instance();
    return ZNGameState::TouchEnable() && input && input->IsActive() && !TouchRouter::Current().IsOverUI();
}

}  // namespace

void GroundCamera::OnCreate() { camera_ = GetComponent<Camera>(); }

void GroundCamera::Begin() {
    angularScale = 1 / std::max(0.01f, std::abs(Owner().Forward().y));
    originCameraPosition = Owner().Position();
}

// ---- Position of the camera ----

Handle<GroundCamera> GroundCamera::OfMainCamera() {
    const auto camera = Camera::Main();
    return camera ? camera->GetComponent<GroundCamera>() : nullptr;
}

float GroundCamera::GetNormalizedDistance() {
    const auto main = OfMainCamera();
    return main ? std::clamp(1 - main->GetScalar(main->GetPerspectiveDistance()), 0.f, 1.f) : 0;
}

float GroundCamera::GetNonNormalizedDistance(float part) {
    const auto main = OfMainCamera();
    return main ? Lerp(main->minPerspectiveDistancePhone, main->maxPerspectiveDistancePhone, std::clamp(part, 0.f, 1.f))
                : 0;
}

float GroundCamera::GetScalar(float distance) const {
    return 1 - (distance - minPerspectiveDistancePhone) / (maxPerspectiveDistancePhone - minPerspectiveDistancePhone);
}

Vector3 GroundCamera::GetCameraFocus(Vector2 screenOffset) {
    return ZNTouchManager::GroundPositionFromScreenAndYOffGround(MiddleOfScreen() + screenOffset);
}

Vector3 GroundCamera::SetPosition(Vector3 position) {
    position = Limited(position);
    Owner().SetPosition(position);
    OnMoved();
    return position;
}

Vector3 GroundCamera::Limited(Vector3 position) const {
    if (clampType == ClampType::Manual) return InsideDiamond(position);
    if (clampType == ClampType::None) return position;
    const Vector3 sight = Owner().Forward() * (position.y * angularScale);
    return {HeldBetween(position.x, SpaceLimitMin.x - sight.x, SpaceLimitMax.x - sight.x), position.y,
            HeldBetween(position.z, SpaceLimitMin.y - sight.z, SpaceLimitMax.y - sight.z)};
}

Vector3 GroundCamera::InsideDiamond(Vector3 position) const {
    const float nearness =
        InverseLerp(maxPerspectiveDistancePhone, minPerspectiveDistancePhone, position.y * angularScale);
    const Vector3 right = Flat(Owner().Right()), forward = Flat(Owner().Forward());
    const float aside = glm::dot(position, right), ahead = glm::dot(position, forward);
    const float across = HeldBetween(aside - ahead, Lerp(leftBoundsMaxPhone, leftBoundsMinPhone, nearness),
                                     Lerp(rightBoundsMaxPhone, rightBoundsMinPhone, nearness));
    const float along = HeldBetween(aside + ahead, Lerp(downBoundsMaxPhone, downBoundsMinPhone, nearness),
                                    Lerp(upBoundsMaxPhone, upBoundsMinPhone, nearness));
    return Vector3(0, position.y, 0) + right * ((across + along) / 2) + forward * ((along - across) / 2);
}

// ---- Flights ----

void GroundCamera::FocusAtLocation(Vector3 position, float distance, Action callback, bool delayCallback,
                                   float speedMultiplier, bool isRecord) {
    recordLastPos = isRecord;
    FocusAtLocation(position, distance, speedMultiplier, /*interruptCurrentTween=*/true, /*clamped=*/false,
                    std::move(callback), delayCallback);
}

void GroundCamera::FocusAtLocation(Vector3 position, float distance, float speedMultiplier, bool interruptCurrentTween,
                                   bool clamped, Action callback, bool delayCallback) {
    if (isFlying_ && !interruptCurrentTween) return;
    EndFlight();
    isClickBuild = true;
    _preFocusPos = ZNTouchManager::GroundPositionFromScreenAndYOffGround(MiddleOfScreen(), position.y);
    _preFocusSpeed = speedMultiplier;
    _preFocusZoom = GetPerspectiveDistance();
    Vector3 end = cameraPosition = Owner().Position() + (position - _preFocusPos);
    if (distance > 0 && !camera_->isOrthographic && _preFocusZoom > 0)
        end += Owner().Forward() *
               (_preFocusZoom - std::clamp(distance, minPerspectiveDistancePhone, maxPerspectiveDistancePhone));
    Fly(end, focusSmoothDampTime / speedMultiplier, std::move(callback), delayCallback, clamped);
}

void GroundCamera::FocusCameraAt(Vector3 position, float distance, Action callback, bool delayCallback,
                                 float speedMultiplier) {
    if (const auto main = OfMainCamera())
        main->FocusAtLocation(position, distance, std::move(callback), delayCallback, speedMultiplier);
}

void GroundCamera::FocusAtClampedLocation(Vector3 position, float distance) {
    FocusAtLocation(position, distance, 1, /*interruptCurrentTween=*/true, /*clamped=*/true, {}, true);
}

void GroundCamera::RestorePreFocus() {
    FocusAtLocation(_preFocusPos, _preFocusZoom, _preFocusSpeed, /*interruptCurrentTween=*/true, /*clamped=*/false, {},
                    true);
}

void GroundCamera::ResetOriginFocus() {
    if (!isClickBuild) return;
    EndFlight();
    isClickBuild = true;
    Fly(recordLastPos ? cameraPosition : Owner().Position(), focusSmoothDampTime,
        {this, [this] { isClickBuild = false; }},
        /*delayCallback=*/true, /*clamped=*/false);
    // Lets the scene take touches during this flight, unlike other flights: after closing a window the player may tap
    // the next building at once.
    hold_.reset();
}

void GroundCamera::Fly(Vector3 end, float seconds, Action callback, bool delayCallback, bool clamped) {
    end_ = clamped ? Limited(end) : end;  // without limits, a flight to an unreachable point would never end
    isClamped_ = clamped;
    smoothTime_ = seconds;
    arrived_ = std::move(callback);
    isFlying_ = true;
    hold_.emplace(TouchHold::Of::Scene);
    if (!delayCallback) std::exchange(arrived_, nullptr)();
}

void GroundCamera::FlyOn() {
    Owner().SetPosition(SmoothDamp(Owner().Position(), end_, velocity_, smoothTime_, Clock::DeltaTime()));
    const Vector3 rest = end_ - Owner().Position();
    const bool isClamped = isClamped_;
    if (glm::dot(rest, rest) < kArrived) EndFlight();
    if (isClamped) UpdatePosition(Vector3(0));
    OnMoved();
}

void GroundCamera::EndFlight() {
    if (!std::exchange(isFlying_, false)) return;
    hold_.reset();  // released before the callback, which may begin another flight and block touches again
    std::exchange(arrived_, nullptr)();
    OnFlightEnds();
}

void GroundCamera::Stop() {
    EndFlight();
    _dragVelocity = _dragAcceleration = Vector3(0);
}

// ---- Fingers ----

bool GroundCamera::HandleGesture(const ZNGestureEvent& gesture) {
    const auto* drag = gesture.As<ZNDragEvent>();
    if (gesture.Phase == GesturePhase::End) {
        // A drag that never moved the ground must not make the camera glide.
        const bool wasDragging = isDragging;
        CancleResetDragScreen();
        if (drag && wasDragging)
            _dragVelocity = dragSpeed_.Get() * Vector3(DragScrollCoefficient, 0, DragScrollCoefficient);
        return drag != nullptr;
    }
    gesture.Is<ZNFingerDownEvent>() ? Stop() : EndFlight();
    if (const auto* pinch = gesture.As<ZNPinchEvent>()) {
        if (pinch->CurrentDistance > 0)
            Zoom(1 - std::clamp(ZoomSpeed * pinch->DistanceDelta / pinch->CurrentDistance, -kMaxZoom, kMaxZoom));
        return true;
    }
    if (!drag) {
        const auto* tap = gesture.As<ZNTapEvent>();
        return tap && HandleTap(*tap);
    }
    OvrenEventManager::SendMessage(EventName::StartDragScreen);
    CancelCall(&GroundCamera::ResetDragScreen);
    CallAfter(kLostFinger, &GroundCamera::ResetDragScreen);
    HandleDrag(*drag);
    return true;
}

bool GroundCamera::IsGliding() const {
    // Seconds of gliding for which the speed on the screen is measured. After a longer time the measured point could
    // lie off the screen.
    constexpr float kMoment = 0.01f;
    if (isDragging || IsZero(_dragVelocity)) return false;
    const Vector3 ground = GetCameraFocus(), next = ground + _dragVelocity * kMoment;
    const Vector2 way = camera_->WorldToScreen(next) - camera_->WorldToScreen(ground);
    return glm::length(way) > kFastestAim * FingerPixel() * kMoment;
}

void GroundCamera::HandleDrag(const ZNDragEvent& drag) {
    if (!isDragging && !BeginDrag(drag.Position - drag.Delta)) return;
    const Vector3 step = GetCameraFocus() - GetCameraFocus(drag.Delta);
    dragSpeed_.Add(step);
    UpdatePosition(step);
}

bool GroundCamera::BeginDrag(Vector2 from) {
    if (isDragCancelled || !MayDrag()) return false;
    isDragCancelled = IsNearEdge(from);
    if (isDragCancelled) return false;
    isDragging = true;
    _dragVelocity = Vector3(0);
    dragSpeed_.Begin();
    OnDragBegins();
    return true;
}

void GroundCamera::ResetDragScreen() {
    OvrenEventManager::SendMessage(EventName::EndDragScreen);
    isDragCancelled = isDragging = false;
}

void GroundCamera::CancleResetDragScreen() {
    CancelCall(&GroundCamera::ResetDragScreen);
    ResetDragScreen();
}

// Zooms by the mouse wheel. One step of the wheel zooms over several frames, until `zoomTarget` is 1 again.
void GroundCamera::TurnWheel(float time) {
    const float turn = Input::Current().Wheel();
    if (turn == 0 || !IsSceneTouched()) return;
    EndFlight();
    Zoom(std::clamp(zoomTarget - turn * wheelZoom_ * time * kZoomRelaxes, 1 - kMaxZoom, 1 + kMaxZoom));
}

// ---- Movement in each frame ----

void GroundCamera::OnLateFrame() {
    AnnounceMove(isFlying_, isDragging);
    const float time = std::min(Clock::DeltaTime(), kLongestFrame);
    if (time <= 0) return;
    if (isFlying_) FlyOn();
    TurnWheel(time);
    UpdateZoom(time);
    if (isDragging || IsZero(_dragVelocity * time)) return;
    _dragVelocity = SmoothDamp(_dragVelocity, Vector3(0), _dragAcceleration, cameraDeccelerationTime, time);
    // At the edge of the land the camera stops at once, so the glide ends, too. Otherwise the next tap would only stop
    // a glide that can't be seen.
    const Vector3 before = Owner().Position();
    _dragVelocity = (UpdatePosition(_dragVelocity * time) - before) / time;
}

// Changes the distance by the zoom factor, which returns to 1 by itself. So the zoom ends when the fingers stop.
void GroundCamera::UpdateZoom(float time) {
    zoomRatio = SmoothDamp(zoomRatio, zoomTarget, zoomVelocity, smoothZoom, time);
    if (std::abs(1 - zoomRatio) <= kStillZoom) {
        zoomVelocity = 0;
    } else if (camera_->isOrthographic) {
        camera_->orthographicSize =
            std::clamp(camera_->orthographicSize * zoomRatio, minOrthographicSize, maxOrthographicSize);
    } else {
        const float distance = GetPerspectiveDistance();
        const float wanted = std::clamp(distance * zoomRatio, minPerspectiveDistancePhone, maxPerspectiveDistancePhone);
        originCameraPosition = UpdatePosition(Owner().Forward() * (distance - wanted));
    }
    zoomTarget += (1 - zoomTarget) * std::min(time * kZoomRelaxes, 1.f);
    camera_->fieldOfView =
        Lerp(cameraFOVatMinDist, cameraFOVatMaxDist, std::clamp(1 - GetScalar(GetPerspectiveDistance()), 0.f, 1.f));
}

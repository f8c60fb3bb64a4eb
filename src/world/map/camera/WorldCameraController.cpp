#include "world/map/camera/WorldCameraController.h"

#include <glm/geometric.hpp>

#include "core/CameraHelper.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/ZNTouchManager.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "msg/dataModel.h"
#include "ui/windows/SceneCover.h"
#include "world/map/MapGridManager.h"

BIND(WorldCameraController, clampType, maxPerspectiveDistancePhone, minPerspectiveDistancePhone, upBoundsMaxPhone,
     upBoundsMinPhone, downBoundsMaxPhone, downBoundsMinPhone, leftBoundsMaxPhone, leftBoundsMinPhone,
     rightBoundsMaxPhone, rightBoundsMinPhone, cameraFOVatMaxDist, cameraFOVatMinDist, maxOrthographicSize,
     minOrthographicSize, cameraDeccelerationTime, focusSmoothDampTime, smoothZoom, DragScrollCoefficient, ZoomSpeed,
     SpaceLimitMax, SpaceLimitMin, SpaceLimitMaxOffset, SpaceLimitMinOffset)

namespace {

constexpr float kLongestStep = 0.1f;  // seconds
constexpr float kStillZoom = 0.001f, kZoomFading = 10;

// Unlike std::clamp, it bears limits that have crossed.
float HeldBetween(float value, float least, float most) { return std::max(least, std::min(value, most)); }

}  // namespace

void WorldCameraController::OnCreate() {
    camera_ = GetComponent<Camera>();
    mCurCamerGrid = MakeRef<Msg::WPoint>();
    InitOrginSpaceLimit();
}

void WorldCameraController::OnStart() {
    if (instance_) {
        OvrenDebug::LogError("Destroying duplicate camera instances when loading multiple scenes... " + Name());
        SetEnabled(false);
        return Owner().Destroy();
    }
    instance_ = this;
    angularScale = 1 / std::abs(Owner().Forward().y);
    originCameraPosition = Owner().Position();
    SceneCover::SetWorldCamera(camera_);
    CameraHelper::SetFollowOffset = {this, [this](Vector3 offset) { followOffset = offset; }};
    if (!IsHeldByGuide()) SetTouchEnable(true);
}

// ---- A frame ----

void WorldCameraController::OnFrame() {
    TurnWheel();
    if (!FollowTarget || IsFocusActive()) return;
    if (!FollowTarget->IsActive()) return SetFollowTarget(nullptr);
    SetPosition(FollowTarget->Position() + FollowedTargetDis());
}

void WorldCameraController::OnLateFrame() {
    AnnounceMove();
    if (IsFocusActive()) {
        focusTweener.Update();
        if (focusTweener.Clamped) UpdatePosition(Vector3(0));
        SetCameraMove();
    }
    const float time = std::min(Clock::DeltaTime(), kLongestStep);
    UpdateZoom(time);
    if (!IsZero(_dragVelocity) && !isDragging) {
        _dragVelocity = SmoothDamp(_dragVelocity, Vector3(0), _dragAcceleration, cameraDeccelerationTime, time);
        UpdatePosition(_dragVelocity);
    }
    AnnounceCenter();
}

void WorldCameraController::AnnounceMove() {
    const bool isMoving = IsFocusActive() || isDragging;
    if (std::exchange(isStartDragging, isMoving) != isMoving)
        OvrenEventManager::SendMessage(isMoving ? EventName::StartCameraMove : EventName::EndCameraMove);
}

void WorldCameraController::UpdateZoom(float time) {
    zoomRatio = SmoothDamp(zoomRatio, zoomTarget, zoomVelocity, smoothZoom, time);
    if (std::abs(1 - zoomRatio) <= kStillZoom) {
        zoomVelocity = 0;
    } else if (camera_->isOrthographic) {
        camera_->orthographicSize =
            HeldBetween(camera_->orthographicSize * zoomRatio, minOrthographicSize, maxOrthographicSize);
    } else {
        const float distance = GetPerspectiveDistance();
        const float wanted =
            HeldBetween(distance * zoomRatio, minPerspectiveDistancePhone, maxPerspectiveDistancePhone);
        originCameraPosition = UpdatePosition(Owner().Forward() * (distance - wanted));
    }
    zoomTarget = Lerp(zoomTarget, 1.f, time * kZoomFading);
    camera_->fieldOfView = Lerp(cameraFOVatMinDist, cameraFOVatMaxDist, 1 - GetScalar(GetPerspectiveDistance()));
}

void WorldCameraController::AnnounceCenter() {
    if (!std::exchange(bCameraMove, false)) return;
    const Msg::WPoint center = GetCurCamerGrid();
    if (center.x == mCurCamerGrid->x && center.y == mCurCamerGrid->y) return;
    *mCurCamerGrid = center;
    OvrenEventManager::SendMessage(EventName::CenterChange, mCurCamerGrid);
}

// ---- Where it looks ----

Msg::WPoint WorldCameraController::GetCurCamerGrid() const { return MapGridManager::Point2Grid(CameraGridPosition()); }

Vector3 WorldCameraController::CameraGridPosition() const { return Owner().Position() - GetCameraOffset(); }

Vector3 WorldCameraController::GetCameraOffset() const {
    const Vector3 forward = Owner().Forward();
    return forward * (Owner().Position().y / forward.y);
}

Vector3 WorldCameraController::GetCameraFocus(Vector2 offset) {
    return ZNTouchManager::GroundPositionFromScreenAndYOffGround(
        Vector2(Screen::Width() / 2, Screen::Height() / 2) + offset, 0);
}

bool WorldCameraController::IsZero(Vector3 way) { return glm::dot(way, way) < 1e-10f; }

// ---- Limits ----

void WorldCameraController::InitOrginSpaceLimit() {
    // From the map's corner to one tile short of its far edges.
    const auto corner = [](int tile) {
        const float place = MapGridManager::Grid2Point(tile, tile).x - MapGridManager::PixelGridW / 2;
        return Vector3(place, place, 0);
    };
    SetorginSpaceLimit(corner(MapGridManager::GetMapSize() - 1), corner(0));
}

void WorldCameraController::SetorginSpaceLimit(Vector3 max, Vector3 min) {
    orginSpaceLimitMax = max + SpaceLimitMaxOffset;
    orginSpaceLimitMin = min + SpaceLimitMinOffset;
    ResetSpaceLimit();
}

void WorldCameraController::SetSpaceLimit(Vector3 max, Vector3 min) {
    SpaceLimitMax = max;
    SpaceLimitMin = min;
}

void WorldCameraController::ResetSpaceLimit() { SetSpaceLimit(orginSpaceLimitMax, orginSpaceLimitMin); }

Vector3 WorldCameraController::SetPosition(Vector3 newPosition) {
    const Vector3 position = Limited(newPosition, GetPerspectiveDistance());
    Owner().SetPosition(position);
    SetCameraMove();
    return position;
}

Vector3 WorldCameraController::UpdatePosition(Vector3 delta) { return SetPosition(Owner().Position() + delta); }

Vector3 WorldCameraController::Limited(Vector3 position, float distance) const {
    const Vector3 forward = Owner().Forward();
    if (clampType == ClampType::IsoWorld) {
        const Vector3 sight = forward * distance;
        return {HeldBetween(position.x, SpaceLimitMin.x - sight.x, SpaceLimitMax.x - sight.x), position.y,
                HeldBetween(position.z, SpaceLimitMin.y - sight.z, SpaceLimitMax.y - sight.z)};
    }
    if (clampType != ClampType::Manual) return position;

    const float near = InverseLerp(maxPerspectiveDistancePhone, minPerspectiveDistancePhone, distance);
    const Vector3 base(0, position.y, 0), right = Owner().Right();
    const float aside = glm::dot(position - base, right), ahead = glm::dot(position - base, forward);
    const float across = HeldBetween(aside - ahead, Lerp(leftBoundsMaxPhone, leftBoundsMinPhone, near),
                                     Lerp(rightBoundsMaxPhone, rightBoundsMinPhone, near));
    const float along = HeldBetween(aside + ahead, Lerp(downBoundsMaxPhone, downBoundsMinPhone, near),
                                    Lerp(upBoundsMaxPhone, upBoundsMinPhone, near));
    return base + right * ((across + along) / 2) + forward * ((along - across) / 2);
}

// ---- Distances ----

Handle<WorldCameraController> WorldCameraController::OfMainCamera() {
    const auto camera = Camera::Main();
    return camera ? camera->GetComponent<WorldCameraController>() : nullptr;
}

float WorldCameraController::GetPerspectiveDistance() const { return Owner().Position().y * angularScale; }

float WorldCameraController::GetDistanceForCamera() const { return originCameraPosition.y * angularScale; }

float WorldCameraController::GetNormalizedDistance() {
    const auto main = OfMainCamera();
    return main ? std::clamp(1 - main->GetScalar(main->GetPerspectiveDistance()), 0.f, 1.f) : 0;
}

float WorldCameraController::GetNonNormalizedDistance(float part) {
    const auto main = OfMainCamera();
    return main ? Lerp(main->minPerspectiveDistancePhone, main->maxPerspectiveDistancePhone, part) : 0;
}

float WorldCameraController::GetScalar(float distance) const {
    return 1 - (distance - minPerspectiveDistancePhone) / (maxPerspectiveDistancePhone - minPerspectiveDistancePhone);
}

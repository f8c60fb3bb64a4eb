/*
 * Moves an object towards its end position by one SmoothDamp step per Update. Arrival and
 * interruption both finish in Kill, so a delayed callback runs in either case.
 */
#include "world/map/camera/ZoomTweener.h"

#include <glm/geometric.hpp>

#include "world/map/camera/WorldCameraController.h"

// Compared with a squared length, so the glide ends about 0.7 units before the place.
static constexpr float kArrivedSquared = 0.5f;

void ZoomTweener::Setup(Handle<SceneObject> transform, Vector3 end, float smoothTime, Delegate<void()> callback,
                        bool delayCallback) {
    _transform = std::move(transform);
    _endPosition = end;
    _smoothTime = smoothTime;
    _callback = std::move(callback);
    Active = true;
    if (!delayCallback) std::exchange(_callback, nullptr)();
}

void ZoomTweener::Update() {
    _transform->SetPosition(
        SmoothDamp(_transform->Position(), _endPosition, _velocity, _smoothTime, Clock::DeltaTime()));
    const Vector3 left = _endPosition - _transform->Position();
    if (glm::dot(left, left) < kArrivedSquared) Kill();
}

void ZoomTweener::Kill() {
    // Active is cleared before the callback runs, so a Kill from within it returns at once.
    if (!std::exchange(Active, false)) return;
    std::exchange(_callback, nullptr)();
    WorldCameraController::SetTouchEnable(true);
    _transform->GetComponent<WorldCameraController>()->ResetFollowTargetDis();
}

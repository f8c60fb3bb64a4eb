/*
 * Glides the main camera to a place and back, with the city's camera controller disabled from the
 * first glide until after the second.
 */
#include "city/scene/plain/UnlockingBuildCamerAnimation.h"

#include "city/scene/ZNRtsCameraController.h"
#include "engine/render/Camera.h"

BIND(UnlockingBuildCamerAnimation, EndPos, IsMoveBackOrigionPos)

static constexpr float kGlideTime = 1;

void UnlockingBuildCamerAnimation::OnEnable() {
    const auto camera = Camera::Main();
    if (!camera) return;
    startPos = camera->Owner().Position();
    if (const auto city = ZNRtsCameraController::Instance()) city->SetEnabled(false);
    MoveCamera(EndPos);
}

void UnlockingBuildCamerAnimation::OnDisable() {
    // The exchange clears the flag, so later deactivations start no glide back.
    if (std::exchange(IsMoveBackOrigionPos, false)) MoveCamera(startPos);
    if (const auto city = ZNRtsCameraController::Instance())
        city->CallAfter(kGlideTime, [city] { city->SetEnabled(true); });
}

void UnlockingBuildCamerAnimation::MoveCamera(Vector3 place) {
    if (const auto camera = Camera::Main())
        Tweener::Move(Handle<SceneObject>(&camera->Owner()), place, kGlideTime).SetEase(Ease::InOutCubic);
}

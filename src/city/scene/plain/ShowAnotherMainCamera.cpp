/*
 * Switches the object of the city's camera off on creation and on again at destruction.
 */
#include "city/scene/plain/ShowAnotherMainCamera.h"

#include "city/scene/ZNRtsCameraController.h"

BIND(ShowAnotherMainCamera, camera_anim)

void ShowAnotherMainCamera::OnCreate() {
    const auto& camera = ZNRtsCameraController::Instance();
    if (!camera) return;
    resting_ = &camera->Owner();
    resting_->SetActive(false);
}

void ShowAnotherMainCamera::OnDestroy() {
    if (!resting_) return;
    resting_->SetActive(true);
    // Without the optional object, the camera stays where it was.
    if (camera_anim) resting_->SetPosition(camera_anim->Position());
}

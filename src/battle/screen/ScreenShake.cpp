#include "battle/screen/ScreenShake.h"

#include "engine/Dice.h"
#include "engine/render/Camera.h"

BIND(ScreenShake, delayTime, shakeDuration, shakeAmount, decreaseFactor)

static Vector3 PickInsideUnitSphere() {
    for (;;)
        if (const Vector3 point{Dice::Pick(-1, 1), Dice::Pick(-1, 1), Dice::Pick(-1, 1)}; glm::length(point) <= 1)
            return point;
}

void ScreenShake::OnEnable() {
    updateFlag = false;
    left_ = shakeDuration;
    CancelCall(&ScreenShake::SetUpdateFlag);
    CallAfter(delayTime, &ScreenShake::SetUpdateFlag);
}

void ScreenShake::OnFrame() { PutBack(); }

void ScreenShake::OnLateFrame() {
    const auto camera = Camera::Main();
    if (!updateFlag || left_ <= 0 || Clock::TimeScale() == 0 || !camera) return;
    camera_ = &camera->Owner();
    place_ = camera_->LocalPosition();
    left_ -= Clock::DeltaTime() * decreaseFactor;
    camera_->SetLocalPosition(place_ + PickInsideUnitSphere() * shakeAmount);
    shaken_ = camera_->LocalPosition();
}

// Moves the camera back to its place before the shaking, unless other code has moved it since.
void ScreenShake::PutBack() {
    if (camera_ && camera_->LocalPosition() == shaken_) camera_->SetLocalPosition(place_);
    camera_ = nullptr;
}

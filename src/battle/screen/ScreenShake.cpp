#include "battle/screen/ScreenShake.h"

#include "engine/render/Camera.h"

BIND(ScreenShake, delayTime, shakeDuration, shakeAmount, decreaseFactor)

// Returns where the view swings at this time. Its path hardly repeats, and doesn't use Dice: otherwise the same fight
// would end differently if the view shakes.
static Vector3 GetSwing(double time) {
    return {std::sin(71 * time), std::sin(89 * time + 1), 0.5 * std::sin(53 * time)};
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
    const float strength = shakeAmount * std::clamp(left_ / shakeDuration, 0.f, 1.f);
    camera_->SetLocalPosition(place_ + GetSwing(Clock::GameTime()) * strength);
    shaken_ = camera_->LocalPosition();
}

// Moves the camera back to its place before the shaking, unless other code has moved it since.
void ScreenShake::PutBack() {
    if (camera_ && camera_->LocalPosition() == shaken_) camera_->SetLocalPosition(place_);
    camera_ = nullptr;
}

#include "battle/screen/ScreenShake.h"

#include "engine/Dice.h"
#include "engine/render/Camera.h"

BIND(ScreenShake, delayTime, shakeDuration, shakeAmount)

void ScreenShake::OnStart() { begins_ = Clock::GameTime() + delayTime; }

void ScreenShake::OnFrame() { PutBack(); }

void ScreenShake::OnLateFrame() {
    const double time = Clock::GameTime() - begins_;
    const auto camera = Camera::Main();
    if (time < 0 || time > shakeDuration || Clock::TimeScale() == 0 || !camera) return;
    camera_ = &camera->Owner();
    place_ = camera_->LocalPosition();
    const float reach = shakeAmount * static_cast<float>(1 - time / shakeDuration);
    const auto offset = [&] { return Dice::Pick(-reach, reach); };
    camera_->SetLocalPosition(place_ + Vector3(offset(), offset(), offset()));
    shaken_ = camera_->LocalPosition();
}

// Unless somebody has moved it since.
void ScreenShake::PutBack() {
    if (camera_ && camera_->LocalPosition() == shaken_) camera_->SetLocalPosition(place_);
    camera_ = nullptr;
}

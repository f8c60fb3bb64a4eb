#include "ui/windows/Tween.h"

#include "engine/motion/TweenAnimation.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/windows/OvrenUIAdaptationForSafeArea.h"

BIND(Tween, TweenAnimations, buiAnimations)

namespace {

constexpr float kLongestWait = 0.7f;

// Extends an animated element into the notch, if its template wants that. This must happen before the animation reads
// the element's position as its end.
void FitSafeArea(const Component& animation) {
    if (const auto fitting = animation.GetComponent<OvrenUIAdaptationForSafeArea>()) fitting->Adaptate();
}

}  // namespace

void Tween::OnEnter() {
    for (const auto& animation : TweenAnimations) {
        FitSafeArea(*animation);
        animation->Restart();
    }
    for (const auto& animation : buiAnimations) {
        FitSafeArea(*animation);
        if (const auto popping = Cast<OUIAnimationScaleMove>(animation)) popping->fromPosition = FromUiPosition;
        animation->OnPlayEnter();
    }
}

float Tween::GetAnimationTime() const {
    float longest = 0;
    for (const auto& animation : TweenAnimations)
        if (!animation->isAutoPlay) longest = std::max(longest, animation->delay + animation->duration);
    for (const auto& animation : buiAnimations) longest = std::max(longest, animation->time);
    return std::min(longest, kLongestWait);
}

void Tween::OnLeave() {
    for (const auto& animation : TweenAnimations) animation->PlayBackwards();
    PlayBUIAnimationLeave();
}

void Tween::OnLeaveWithOutAnimations() {
    for (const auto& animation : TweenAnimations) animation->Rewind();
    PlayBUIAnimationLeave();
}

void Tween::PlayBUIAnimationLeave() {
    bool isAnyFading = false;
    for (const auto& animation : buiAnimations) {
        if (const auto fading = Cast<OUIAnimationFade>(animation)) {
            fading->callbackHandle = RewindHandle;
            isAnyFading = true;
        }
        animation->OnPlayExit();
    }
    // A closing window is destroyed after RewindHandle. A fade-out calls it itself; without one, it is called after the
    // animations.
    if (!isAnyFading) CallAfter(GetAnimationTime(), [this] { RewindHandle(); });
}

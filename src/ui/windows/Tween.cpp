#include "ui/windows/Tween.h"

#include "engine/motion/TweenAnimation.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/windows/OvrenUIAdaptationForSafeArea.h"

BIND(Tween, TweenAnimations, buiAnimations)

namespace {

constexpr float kLongestWait = 0.7f;

// If the element has an OvrenUIAdaptationForSafeArea, extends it into the notch. This must happen before the animation
// stores the element's position as the place where it ends.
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
    // RewindHandle lets the closing window be destroyed. A fade-out calls it at its end. If there is none, it is called
    // when the other animations are over.
    if (!isAnyFading) CallAfter(GetAnimationTime(), [this] { RewindHandle(); });
}

/*
 * Starts three endless tweens for one picture as it is created, and pauses or restarts them
 * together.
 */
#include "ui/effects/UIEffectAnimation.h"

BIND(UIEffectAnimation, image, rotationVal, scaleVal, colorVal, unitTime, PauseAnimation, RestartAnimation)

void UIEffectAnimation::OnCreate() {
    tweens_ = {Tweener::Rotate(&image->Owner(), rotationVal, unitTime),
               Tweener::Scale(&image->Owner(), scaleVal, unitTime), Tweener::Tint(image, colorVal, unitTime)};
    // Yoyo plays alternate loops backwards, so the picture glides back instead of jumping.
    for (Tweener& tween : tweens_) tween.SetEase(Ease::Linear).SetLoops(-1, LoopKind::Yoyo);
}

void UIEffectAnimation::PauseAnimation() {
    for (const Tweener& tween : tweens_) tween.Pause();
}

void UIEffectAnimation::RestartAnimation() {
    for (const Tweener& tween : tweens_) tween.Restart();
}

/*
 * Starts the active tweens in one direction and counts them; each completion lowers the count, and
 * the last one triggers the callback.
 */
#include "ui/windows/PrefabInfomation.h"

#include "engine/motion/TweenAnimation.h"
#include "ui/windows/UIManager.h"

BIND(PrefabInfomation, TweenAnimations, Complete, CompleteTween, OnButtonClick)

void PrefabInfomation::PlayTween(bool isForward) {
    running_ = 0;
    for (const auto& animation : TweenAnimations) {
        if (!animation->Owner().IsActive()) continue;
        ++running_;
        isForward ? animation->Restart() : animation->PlayBackwards();
    }
    // Without an active tween no completion would arrive, so the callback runs at once.
    if (running_ == 0) CompleteTween(true);
}

void PrefabInfomation::CompleteTween(bool isRunNow) {
    if (isRunNow || --running_ == 0) tweenCallback();
}

void PrefabInfomation::OnButtonClick() { UIManager::CloseUI(); }

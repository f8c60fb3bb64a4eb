/*
 * Checks in each late frame whether the camera follows a target, and moves the group's alpha
 * towards 0 or 1.
 */
#include "world/map/huds/HiddenWhileFollowing.h"

#include "engine/canvas/CanvasGroup.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "world/map/camera/WorldCameraController.h"

BIND(HiddenWhileFollowing)

namespace {

constexpr float kFadeTime = 0.3f;

bool IsFollowing() {
    const auto camera = WorldCameraController::Instance();
    return camera && camera->IsFollowTarget() && !OvrenTaskManager::IsInGuide() && !GuideManager::IsInNewPlayerGuide();
}

}  // namespace

void HiddenWhileFollowing::OnEnable() {
    if (!group_) group_ = Owner().GetOrAddComponent<CanvasGroup>();
}

void HiddenWhileFollowing::OnLateFrame() {
    const bool isHidden = IsFollowing();
    const float target = isHidden ? 0 : 1, step = Clock::DeltaTime() / kFadeTime;
    // Limits the change to one step without passing the target: a frame of 0.03 seconds takes
    // alpha from 1 to 0.9.
    group_->SetAlpha(std::clamp(target, group_->Alpha() - step, group_->Alpha() + step));
    // Touches switch at once, before the fade ends.
    group_->SetCatchesTouches(!isHidden);
}

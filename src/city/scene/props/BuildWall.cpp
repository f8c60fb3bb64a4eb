#include "city/scene/props/BuildWall.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/motion/Animator.h"
#include "engine/render/Camera.h"

BIND(BuildWall, animator)

constexpr double kShortestRest = 2.5, kLongestRest = 7;  // seconds from one sound of the builders to the next

void BuildWall::ClearAllState() {
    CancelCall(&BuildWall::Work);
    for (const char* flag : {"up", "fall", "instant"}) animator->SetBool(flag, false);
    animator->Play("idle");
}

void BuildWall::Play(const char* flag) {
    ClearAllState();
    animator->SetBool(flag, true);
}

void BuildWall::SetAnimatorUp() {
    Play("up");
    AwaitWork();
}

void BuildWall::AwaitWork() {
    static std::minstd_rand chance;  // `Dice` would change the game's own random results
    CallAfter(std::uniform_real_distribution(kShortestRest, kLongestRest)(chance), &BuildWall::Work);
}

void BuildWall::Work() {
    AwaitWork();
    const auto camera = Camera::Main();
    if (!camera || !Owner().IsActiveInScene()) return;
    const Vector3 place = camera->WorldToViewport(Owner().Position());
    if (place.x < 0 || place.x > 1 || place.y < 0 || place.y > 1) return;
    AudioManager::PlayFXSound(
        {.soundName = "building_work", .soundPath = AssetManager::SFX_Sound_Path, .position = Owner().Position()});
}

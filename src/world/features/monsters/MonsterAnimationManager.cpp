/*
 * Keeps a monster's model moving, part by part. The manager passes each call to its controls, and
 * a control remembers the current clip and, apart from it, the clip that is queued to follow.
 * OnUpdate has to run regularly, since a queued clip starts only from there. InitAnimation must
 * come first, because without clip names no state has a clip.
 */
#include "world/features/monsters/MonsterAnimationManager.h"

#include "core/OvrenDebug.h"
#include "engine/Dice.h"

BIND(AnimationControl, animation)
BIND(MonsterAnimationManager, controls)
BIND(MonsterShowHelp)

// After this many seconds, the clip chosen by PrePlay starts even if the current clip hasn't ended.
static constexpr float kLongestWaitForClip = 6;

std::string AnimationControl::GetAnimationByState(MonsterAnimation state) const {
    if (!animations || state == MonsterAnimation::None) return "";
    const auto& clips = state == MonsterAnimation::Die ? animations->die : animations->attack;
    return clips.empty() ? "" : clips.front();
}

void AnimationControl::Play(const std::string& name) {
    if (name.empty() || !animation) return;
    animation->Play(name);
    curAnimation = name;
}

// Only queues the clip. A state without a clip gives an empty name, which acts like `None`.
void AnimationControl::PrePlay(MonsterAnimation state) { nextAnimation = GetAnimationByState(state); }

void AnimationControl::AutoChangeState(bool init) {
    if (!animations) return;
    if (!nextAnimation.empty()) return Play(nextAnimation);
    // With `init`, the choice is always an idle clip, so a fresh model starts by standing.
    const auto& clips = !init && Dice::Roll(0, 1) == 0 ? animations->run : animations->idle;
    if (!clips.empty()) Play(Dice::PickFrom(clips));
}

void AnimationControl::OnUpdate() {
    // Once the queued clip is the current one, nothing replaces it, so a beaten monster doesn't
    // get up again.
    if (curAnimation.empty() || curAnimation == nextAnimation || !animation) return;
    const bool isOver = !animation->IsPlaying(curAnimation) || animation->NormalisedTime() >= 1;
    if (isOver || (!nextAnimation.empty() && animation->Time() >= kLongestWaitForClip)) AutoChangeState(false);
}

void MonsterAnimationManager::InitAnimation(const AnimationName& clips) {
    for (const auto& control : controls) {
        control->InitAnimation(clips);
        control->AutoChangeState(true);
    }
}

void MonsterAnimationManager::Play(MonsterAnimation state) {
    for (const auto& control : controls) control->Play(state);
}

void MonsterAnimationManager::PrePlay(MonsterAnimation state) {
    for (const auto& control : controls) control->PrePlay(state);
}

void MonsterAnimationManager::OnUpdate() {
    for (const auto& control : controls) control->OnUpdate();
}

void MonsterShowHelp::MonsterShow(const std::string& name) {
    for (const auto& figure : Owner().Children()) figure->SetActive(figure->Name() == name);
    if (!Owner().FindChild(name)) OvrenDebug::LogWarning(fmt::format("can't find {0} in monster", name));
}

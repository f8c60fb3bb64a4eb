/*
 * Turns lists of clips and effects into delayed calls, all scheduled at once when a group starts,
 * so the lists needn't be sorted by time. The end is a timer of its own, which doesn't wait for
 * the clips.
 */
#include "city/scene/props/BuildingAnimationLogic.h"

#include "engine/motion/ClipPlayer.h"

BIND(BuildingAnimationLogic::AnimationGroup, Target, AnimationNames, AnimationPlayTimes, Effects, EffectPlayTimes)
BIND(BuildingAnimationLogic, AnimationGroups, EndTime, AnimationGroupsPrepare, EndPrepareTime)

void BuildingAnimationLogic::PlayAnimation() {
    for (const AnimationGroup& group : AnimationGroups) PlayAnimationGroup(group);
    if (EndTime >= 0) CallAfter(EndTime, &BuildingAnimationLogic::Complete);
}

void BuildingAnimationLogic::PlayPrepareAnimation() {
    for (const AnimationGroup& group : AnimationGroupsPrepare) PlayAnimationGroup(group);
    if (EndPrepareTime >= 0) CallAfter(EndPrepareTime, &BuildingAnimationLogic::CompletePrepare);
}

void BuildingAnimationLogic::PlayAnimationGroup(const AnimationGroup& group) {
    // Names and times are paired by index. With three names and two times, the third clip is never
    // played.
    const size_t clips = std::min(group.AnimationNames.size(), group.AnimationPlayTimes.size());
    for (size_t i = 0; i < clips; ++i)
        CallAfter(group.AnimationPlayTimes[i], [target = group.Target, name = group.AnimationNames[i]] {
            // Checked only when the call runs, as the target may be unset or gone by then.
            if (target) target->Play(name);
        });
    const size_t effects = std::min(group.Effects.size(), group.EffectPlayTimes.size());
    for (size_t i = 0; i < effects; ++i)
        CallAfter(group.EffectPlayTimes[i], [effect = group.Effects[i]] {
            if (effect) effect->SetActive(true);
        });
}

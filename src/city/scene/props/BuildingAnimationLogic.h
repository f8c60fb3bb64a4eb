#pragma once

namespace engine {
class ClipPlayer;
}

// Plays the clips and effects of an animated scene at set times. A scene may have a prelude, which only starts when
// PlayPrepareAnimation is called.
class BuildingAnimationLogic : public Component {
public:
    struct AnimationGroup {
        Handle<ClipPlayer> Target;
        std::vector<std::string> AnimationNames;
        std::vector<float> AnimationPlayTimes;  // when each clip starts, in seconds after the group has started
        std::vector<Handle<SceneObject>> Effects;
        std::vector<float> EffectPlayTimes;
        BOUND_RECORD(AnimationGroup)
    };

    void PlayAnimation();  // plays all clips and effects except those of the prelude; called automatically at the start
    void PlayPrepareAnimation();
    void Complete() { DoneAction(); }
    void CompletePrepare() { DonePrepareAction(); }

    // Seconds from the start of the clips until DoneAction is called, and from the start of the prelude until
    // DonePrepareAction is called; below 0: never.
    float EndTime = -1, EndPrepareTime = -1;
    Delegate<void()> DoneAction, DonePrepareAction;

    void OnStart() override { PlayAnimation(); }

private:
    BOUND(BuildingAnimationLogic)
    void PlayAnimationGroup(const AnimationGroup& group);

    std::vector<AnimationGroup> AnimationGroups, AnimationGroupsPrepare;
};

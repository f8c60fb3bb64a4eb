#pragma once
#include <string>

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
        std::vector<float> AnimationPlayTimes;  // seconds from the start, one for each clip
        std::vector<Handle<SceneObject>> Effects;
        std::vector<float> EffectPlayTimes;
        BOUND_RECORD(AnimationGroup)
    };

    void PlayAnimation();  // plays all clips and effects except those of the prelude; called automatically at the start
    void PlayPrepareAnimation();
    void Complete() { DoneAction(); }
    void CompletePrepare() { DonePrepareAction(); }

    // Seconds until DoneAction and DonePrepareAction are called; below 0: never.
    float EndTime = -1, EndPrepareTime = -1;
    Delegate<void()> DoneAction, DonePrepareAction;

    void OnStart() override { PlayAnimation(); }

private:
    BOUND(BuildingAnimationLogic)
    void PlayAnimationGroup(const AnimationGroup& group);

    std::vector<AnimationGroup> AnimationGroups, AnimationGroupsPrepare;
};

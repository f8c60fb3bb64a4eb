#pragma once
#include <string>

namespace engine {
class ClipPlayer;
}

// Plays the clips and shows the effects of an animated scene, each at its moment. A scene may have a prelude, which
// begins when somebody asks for it.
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

    void PlayAnimation();  // happens by itself at first
    void PlayPrepareAnimation();
    void Complete() { DoneAction(); }
    void CompletePrepare() { DonePrepareAction(); }

    float EndTime = -1, EndPrepareTime = -1;  // below 0: nobody is told of the end
    Delegate<void()> DoneAction, DonePrepareAction;

    void OnStart() override { PlayAnimation(); }

private:
    BOUND(BuildingAnimationLogic)
    void PlayAnimationGroup(const AnimationGroup& group);

    std::vector<AnimationGroup> AnimationGroups, AnimationGroupsPrepare;
};

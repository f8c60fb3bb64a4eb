#pragma once
#include "engine/motion/StateBehaviour.h"

namespace engine {
class AudioSource;
}  // namespace engine

// Behaviours that states of animators can have, in battles and elsewhere.

// Attaches the effect to the model's last part with this name. If there is no such part, the effect stays where it is.
void HangOnPart(SceneObject& effect, const SceneObject& model, std::string_view name);

// Shows an effect when its state begins. An effect that loops or has a mesh ends with the state; others play to their
// end.
class AnimatorParticleControlle : public StateBehaviour {
public:
    Ref<Template> particle;
    std::string rootName;             // name of the part of the model to which the effect is attached
    Handle<AudioSource> audioSource;  // sound of the state, destroyed at its end; nothing sets it so far
    bool isLoop = false;              // whether the sound repeats

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(AnimatorParticleControlle)
    Handle<SceneObject> clone;
};

// Calls stateEnter when its animator state begins, and stateExit when it ends. From this object, the handlers can read
// which effects belong to the state.
class PlayEffectWhenAnimation : public StateBehaviour {
public:
    // Names of the effects, and of the parts of the model to which they are attached.
    std::vector<std::string> prefabNames, rootNames;
    Delegate<void(PlayEffectWhenAnimation&)> stateEnter, stateExit;
    AnimatorStateInfo State;  // the state that began or ended last

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(PlayEffectWhenAnimation)
};

// Calls EffectAction when a model in the model viewer begins (true) and ends (false) its pose, the animator's state
// "go".
class EffectConfigOnPose : public StateBehaviour {
public:
    Delegate<void(bool)> EffectAction;

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(EffectConfigOnPose)
};

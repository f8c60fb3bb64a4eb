#pragma once
#include "engine/motion/StateBehaviour.h"

namespace engine {
class AudioSource;
class Template;
}  // namespace engine

// Behaviours that states of animators can have, in battles and elsewhere.

// Moves the effect below the last part of the model that has this name. Without one it stays where it is.
void HangOnPart(SceneObject& effect, const SceneObject& model, std::string_view name);

// An effect that is there as long as its state.
class AnimatorParticleControlle : public StateBehaviour {
public:
    Ref<Template> particle;
    std::string rootName;             // the part of the model that carries it
    Handle<AudioSource> audioSource;  // goes with the state
    bool isLoop = false;              // the sound repeats

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(AnimatorParticleControlle)
    Handle<SceneObject> clone;
};

// Reports the beginning and the end of its state, and the effects that belong to it.
class PlayEffectWhenAnimation : public StateBehaviour {
public:
    std::vector<std::string> prefabNames, rootNames;  // each effect with the part of the model that carries it
    Delegate<void(PlayEffectWhenAnimation&)> stateEnter, stateExit;
    AnimatorStateInfo State;  // the state that began or ended last

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(PlayEffectWhenAnimation)
};

// Tells whether a model that is on show strikes its pose.
class EffectConfigOnPose : public StateBehaviour {
public:
    Delegate<void(bool)> EffectAction;

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(EffectConfigOnPose)
};

/*
 * Reacts when an animator enters, updates or leaves a state. AnimatorParticleControlle creates an
 * effect itself, hangs it on a part of the model and tidies up at the exit.
 * PlayEffectWhenAnimation and EffectConfigOnPose only pass the events on to delegates, so their
 * listeners decide what happens. The remaining behaviours clear parameters of the animator on
 * entry, so that earlier requests don't stay set.
 */
#include "battle/field/looks/StateBehaviours.h"

#include "engine/media/AudioSource.h"
#include "engine/motion/Animator.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"

BIND(AnimatorParticleControlle, particle, rootName, isLoop)
BIND(PlayEffectWhenAnimation, prefabNames, rootNames)
BIND(EffectConfigOnPose)

static Handle<SceneObject> FindLastPart(const SceneObject& model, std::string_view name) {
    Handle<SceneObject> last;
    // Later finds replace earlier ones: a match inside a child wins over the child itself, and a
    // later sibling wins over both. The model's own name isn't tested.
    for (SceneObject* part : model.Children()) {
        if (part->Name() == name) last = part;
        if (const auto inner = FindLastPart(*part, name)) last = inner;
    }
    return last;
}

void HangOnPart(SceneObject& effect, const SceneObject& model, std::string_view name) {
    // An empty name means no part, even if the model has parts without a name.
    if (const auto part = name.empty() ? nullptr : FindLastPart(model, name)) effect.SetParent(part);
}

void AnimatorParticleControlle::OnStateEnter(Animator& animator, const AnimatorStateInfo&) {
    if (!particle) return;
    // This replaces the handle to the previous clone. One that was left to play to its end is then
    // no longer reachable from here.
    clone = particle->Instantiate();
    HangOnPart(*clone, animator.Owner(), rootName);
}

void AnimatorParticleControlle::OnStateUpdate(Animator&, const AnimatorStateInfo&) {
    // Starts the sound again whenever it has stopped, so the source itself needn't loop. Without
    // `isLoop`, nothing here starts it.
    if (audioSource && isLoop && !audioSource->IsPlaying()) audioSource->Play();
}

// Destroys the effect if it loops or has a mesh. Other effects play to their end.
void AnimatorParticleControlle::OnStateExit(Animator&, const AnimatorStateInfo&) {
    if (clone) {
        // Only the clone's top object counts; a loop or a mesh in one of its children doesn't lead
        // to its destruction.
        const auto particles = clone->GetComponent<ParticleSystem>();
        if ((particles && particles->loop) || clone->GetComponent<MeshRenderer>()) clone->Destroy();
    }
    if (audioSource) audioSource->Owner().Destroy();
}

void PlayEffectWhenAnimation::OnStateEnter(Animator&, const AnimatorStateInfo& state) {
    // Stored before the call, because the handler gets only this object and reads the state from
    // it.
    State = state;
    stateEnter(*this);
}

void PlayEffectWhenAnimation::OnStateExit(Animator&, const AnimatorStateInfo& state) {
    State = state;
    stateExit(*this);
}

void EffectConfigOnPose::OnStateEnter(Animator&, const AnimatorStateInfo& state) {
    if (state.name == "go") EffectAction(true);
}

void EffectConfigOnPose::OnStateExit(Animator&, const AnimatorStateInfo& state) {
    if (state.name == "go") EffectAction(false);
}

// ---- Behaviours that reset an animator's parameters when a state begins. Only the animators' files name them. ----

class ResetAnimatorStatus : public StateBehaviour {
public:
    // Clears just the listed parameters. Others, such as "attack_2" or "win", keep their values.
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&) override {
        for (const char* name :
             {"idle_1", "idle_2", "run_1", "attack_1", "skill_1", "skill_2", "skill_1_2", "die_1", "fall_1", "up_1"})
            animator.SetBool(name, false);
    }
    BOUND(ResetAnimatorStatus)
};

class ResetClickEffect : public StateBehaviour {
public:
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&) override { animator.SetBool("effect_2", false); }
    BOUND(ResetClickEffect)
};

class ResetRunState : public StateBehaviour {
public:
    // "attack_1" is the parameter that starts a fighter's Attack, so an attack requested before
    // this state has to be requested again.
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&) override { animator.SetBool("attack_1", false); }
    BOUND(ResetRunState)
};

BIND(ResetAnimatorStatus)
BIND(ResetClickEffect)
BIND(ResetRunState)

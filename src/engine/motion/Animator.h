#pragma once
#include "engine/motion/Animations.h"
#include "engine/motion/AnimatorController.h"
#include "engine/motion/Rig.h"
#include "engine/motion/StateBehaviour.h"

namespace engine {

// Keeps a model in one of the states of its controller, and plays that state's clip on the objects below. The game sets
// parameters; the controller's transitions react to them. When the component is disabled, it returns to the first
// state, and the parameters to their initial values.
class Animator : public Component, public Animated {
public:
    using Parameter = AnimatorController::Parameter;

    Ref<AnimatorController> controller;  // without a controller, the animator ignores all calls
    float speed = 1;

    // A parameter that the controller does not know is ignored, and reads as false or 0.
    void SetBool(std::string_view name, bool value) { Set(name, value); }
    bool GetBool(std::string_view name) { return Get(name) != 0; }
    void SetInteger(std::string_view name, int value) { Set(name, value); }
    void SetFloat(std::string_view name, float value) { Set(name, value); }
    float GetFloat(std::string_view name) { return static_cast<float>(Get(name)); }
    const std::vector<Parameter>& Parameters() const;

    AnimatorStateInfo State();
    // Changes to a state at once. `normalisedTime` is the position at which its clip starts: 0 is the beginning, 1 the
    // end. The state's behaviours are informed at the next update of the animator.
    void Play(std::string_view state, float normalisedTime = 0);

    // Returns all behaviours of one class, in the order of their states.
    template <class T>
    std::vector<Handle<T>> GetBehaviours();

    void Animate(float seconds) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(Animator)
    using Event = void (StateBehaviour::*)(Animator& animator, const AnimatorStateInfo& state);
    struct Attached {
        size_t state = 0;
        std::unique_ptr<StateBehaviour> behaviour;
    };

    bool Prepare();
    void Restart();
    void Set(std::string_view name, double value);
    double Get(std::string_view name);
    float SpeedOf(const AnimatorController::State& state) const;
    void Enter(size_t state, float blend, float normalisedTime);
    const AnimatorController::Transition* FindTransition() const;
    void Advance(float seconds, std::vector<const ClipCue*>& cues);
    void TellChange();
    void Tell(size_t state, Event event, const AnimatorStateInfo& info);

    Ref<AnimatorController> prepared_;  // the controller for which the members below were created
    std::vector<double> values_;        // values of the parameters
    std::vector<Attached> behaviours_;
    std::optional<Rig> rig_;
    ClipMixer mixer_;
    size_t state_ = 0;
    double time_ = 0;  // time in the current state, in lengths of its clip

    // `isEntered_`: whether the behaviours still have to be informed of a new state. `toldState_`: the state of which
    // they were informed last. `left_`: time and length of that state when it ended.
    bool isEntered_ = false;
    std::optional<size_t> toldState_;
    AnimatorStateInfo left_;
};

template <class T>
std::vector<Handle<T>> Animator::GetBehaviours() {
    std::vector<Handle<T>> result;
    if (Prepare())
        for (const Attached& attached : behaviours_)
            if (T* behaviour = dynamic_cast<T*>(attached.behaviour.get())) result.push_back(behaviour);
    return result;
}

}  // namespace engine

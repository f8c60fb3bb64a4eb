#pragma once
#include "engine/motion/AnimationClip.h"

namespace engine {

class StateBehaviour;

// The states of a kind of model, the clip of each state, and the transitions between them. docs/animation.md shows how
// to write one.
class AnimatorController : public Asset {
public:
    struct Parameter {
        enum class Kind { Bool, Integer, Float };
        std::string name;
        Kind kind = Kind::Bool;
        double start = 0;
    };
    struct Condition {
        enum class Test { Equal, NotEqual, Above, Below };
        size_t parameter = 0;
        Test test = Test::Equal;
        double value = 0;

        bool Holds(double now) const;
    };
    struct Transition {
        size_t to = 0;
        std::vector<Condition> conditions;  // the transition is only taken if all of them are true
        float at = 0;                       // earliest time of the transition, in lengths of the state's clip
        float blend = 0.15f;                // seconds in which one clip blends into the next
    };
    struct State {
        std::string name;
        const AnimationClip* clip = nullptr;  // null means that the model stands still
        float speed = 1;
        int speedParameter = -1;              // index of a parameter that multiplies the speed; negative means none
        std::vector<Transition> transitions;  // the first one whose conditions are true is taken
        std::vector<std::function<std::unique_ptr<StateBehaviour>()>> behaviours;
    };

    // Reads a controller's file. A mistake is logged with its line; the rest is used.
    static Ref<AnimatorController> Parse(std::string_view xml, const std::string& file);

    const std::vector<Parameter>& Parameters() const { return parameters_; }
    const std::vector<State>& States() const { return states_; }  // an animator starts with the first state
    const std::vector<Transition>& FromAny() const { return fromAny_; }
    int FindState(std::string_view name) const;  // returns the state's index; negative if there is none
    int FindParameter(std::string_view name) const;

private:
    friend class ControllerReader;

    std::vector<Parameter> parameters_;
    std::vector<State> states_;
    std::vector<Transition> fromAny_;  // transitions that start from any state except their own target
    std::vector<AnimationClip> clips_;
    Ref<ClipSet> sharedClips_;
};

}  // namespace engine

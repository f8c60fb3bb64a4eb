#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/AnimationClip.h"

namespace engine {

class StateBehaviour;

// Which states a kind of model knows, which clip each shows, and what leads from one to another.
// docs/animation.md shows how to write one.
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
        std::vector<Condition> conditions;  // all of them
        float at = 0;                       // not before so many lengths of the state
        float blend = 0.15f;                // seconds
    };
    struct State {
        std::string name;
        const AnimationClip* clip = nullptr;  // nothing: the model stands as it is
        float speed = 1;
        int speedParameter = -1;              // which multiplies it; below 0: none
        std::vector<Transition> transitions;  // the first that is open is taken
        std::vector<std::function<std::unique_ptr<StateBehaviour>()>> behaviours;
    };

    // A mistake is logged with its line; the rest is used.
    static Ref<AnimatorController> Parse(std::string_view xml, const std::string& file);

    const std::vector<Parameter>& Parameters() const { return parameters_; }
    const std::vector<State>& States() const { return states_; }  // it begins with the first
    const std::vector<Transition>& FromAny() const { return fromAny_; }
    int FindState(std::string_view name) const;  // below 0: there is none
    int FindParameter(std::string_view name) const;

private:
    friend class ControllerReader;

    std::vector<Parameter> parameters_;
    std::vector<State> states_;
    std::vector<Transition> fromAny_;  // from every other state
    std::vector<AnimationClip> clips_;
    Ref<ClipSet> sharedClips_;
};

}  // namespace engine

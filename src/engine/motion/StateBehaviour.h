#pragma once

namespace engine {

class Animator;

// The state that an animator is in.
struct AnimatorStateInfo {
    std::string name;
    float normalisedTime = 0;  // time since the state began, in lengths of its clip; goes on beyond 1
    float length = 0;          // seconds that the state's clip takes at its current speed
};

// Base of code that runs with a state of an animator, such as a sound or a message to the game. Each animator has its
// own instances.
// The class needs BOUND and BIND. The animator's file names it inside the state, with values for its fields.
class StateBehaviour : public Object {
public:
    virtual const ClassInfo& GetClass() const = 0;

    virtual void OnStateEnter(Animator& /*animator*/, const AnimatorStateInfo& /*state*/) {}
    // Called once a frame while the animator plays this state.
    virtual void OnStateUpdate(Animator& /*animator*/, const AnimatorStateInfo& /*state*/) {}
    virtual void OnStateExit(Animator& /*animator*/, const AnimatorStateInfo& /*state*/) {}
};

}  // namespace engine

#pragma once

namespace engine {
class Animator;
}

// Something that appears with the first new land around the city, such as the lights along its streets.
class MainPlainExpandControll : public Component {
public:
    void OnCreate() override;

private:
    BOUND(MainPlainExpandControll)
    void ExpandFinishCallback(const Value& playExpand);

    Handle<Animator> ExpandAnimator;  // state "create" lets the object appear; "idle_state" is its later look
};

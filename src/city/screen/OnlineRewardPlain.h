#pragma once

namespace engine {
class Animator;
}

// The capsule that brings the timed gifts. It stands on its pad while a gift can be taken.
class OnlineRewardPlain : public Component {
public:
    void OnCreate() override;

private:
    BOUND(OnlineRewardPlain)
    void CheckEntityActive();
    void RefreshState(const Value& reward);

    Handle<Animator> anim;
    Handle<SceneObject> RootObject;
};

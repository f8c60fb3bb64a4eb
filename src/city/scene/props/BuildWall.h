#pragma once

namespace engine {
class Animator;
}

// The scaffold around a building that grows.
class BuildWall : public Component {
public:
    void ClearAllState();
    void SetAnimatorUp() { Play("up"); }
    void SetAnimatorFall() { Play("fall"); }
    void SetAnimatorInstant() { Play("instant"); }  // rises and falls again

private:
    BOUND(BuildWall)
    void Play(const char* flag);
    Handle<Animator> animator;
};

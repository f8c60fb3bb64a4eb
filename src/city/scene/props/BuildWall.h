#pragma once

namespace engine {
class Animator;
}

// The scaffold around a building that is being built or upgraded.
class BuildWall : public Component {
public:
    void ClearAllState();
    void SetAnimatorUp();  // from now on, its builders are heard now and then while it is in view
    void SetAnimatorFall() { Play("fall"); }
    // Lets the scaffold rise and fall again, for a building that is finished at once.
    void SetAnimatorInstant() { Play("instant"); }

private:
    BOUND(BuildWall)
    void Play(const char* flag);
    void AwaitWork();
    void Work();
    Handle<Animator> animator;
};

#pragma once
#include <vector>

class OUIAnimation;
namespace engine {
class TweenAnimation;
}

// All that moves when a window opens and closes. Its template lists it:
//
//     <Tween buiAnimations="this frame"/>
class Tween : public Component {
public:
    Vector3 FromUiPosition{0};      // what pops out of a point begins here
    Delegate<void()> RewindHandle;  // called when what fades has faded out

    void OnEnter();
    float GetAnimationTime() const;  // seconds until the window may be touched

    void OnLeave();
    void OnLeaveWithOutAnimations();
    void PlayBUIAnimationLeave();

private:
    BOUND(Tween)
    std::vector<Handle<TweenAnimation>> TweenAnimations;
    std::vector<Handle<OUIAnimation>> buiAnimations;
};

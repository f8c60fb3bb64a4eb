#pragma once

class OUIAnimation;
namespace engine {
class TweenAnimation;
}

// Plays the enter and leave animations of a window. The template lists them:
//
//     <Tween buiAnimations="this frame"/>
class Tween : public Component {
public:
    Vector3 FromUiPosition{0};      // the tapped point, out of which an OUIAnimationScaleMove grows
    Delegate<void()> RewindHandle;  // called after the leave animations

    void OnEnter();
    float GetAnimationTime() const;  // returns how many seconds the animations take, but at most 0.7

    void OnLeave();
    void OnLeaveWithOutAnimations();
    void PlayBUIAnimationLeave();

private:
    BOUND(Tween)
    std::vector<Handle<TweenAnimation>> TweenAnimations;
    std::vector<Handle<OUIAnimation>> buiAnimations;
};

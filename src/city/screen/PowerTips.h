#pragma once
#include "engine/motion/Tweener.h"

namespace engine {
class ParticleSystem;
class Text;
class TweenAnimation;
}  // namespace engine

// A short notice of how much stronger the player has become. Its template brings it in with the animation "1", and
// takes it away with "2".
class PowerTips : public Component {
public:
    void PlayStartTween(int64_t val);
    void StartTweenComplete();
    void PlayExitTween();
    void ExitTweenComplete();

private:
    BOUND(PowerTips)
    void ShowCount(double count);

    Handle<TweenAnimation> tween;
    std::vector<Handle<ParticleSystem>> psArray;
    Handle<Text> powerTips, powerTxt;
    Tweener mScoreSequence;
    int64_t powerVal = 0;
};

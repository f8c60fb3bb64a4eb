#pragma once

namespace engine {
class ParticleSystem;
class TweenAnimation;
}  // namespace engine

// A short notice of the player's increased power. Animation "1" of its XML file shows it, and "2" hides it.
class PowerTips : public Component {
public:
    void PlayStartTween(int64_t val);
    void StartTweenComplete();
    void PlayExitTween();
    void ExitTweenComplete();

private:
    BOUND(PowerTips)
    void Start();
    void StepAside();
    void PlaySound();
    void ShowCount(double count);

    Handle<TweenAnimation> tween;
    std::vector<Handle<ParticleSystem>> psArray;
    Handle<Text> powerTips, powerTxt;
    Tweener mScoreSequence;
    int64_t powerVal = 0;
};

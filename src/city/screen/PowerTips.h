#pragma once
#include "engine/motion/Tweener.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

// A short notice of how much stronger the player has become.
class PowerTips : public Component {
public:
    void PlayStartTween(int64_t val);

private:
    BOUND(PowerTips)
    void StartTweenComplete();
    void ShowCount(double count);

    Handle<CanvasGroup> group;
    Handle<Text> powerTips, powerTxt;
    TweenSequence mScoreSequence;
};

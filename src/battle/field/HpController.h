#pragma once
#include "engine/motion/Tweener.h"

namespace engine {
class CanvasGroup;
class Image;
}  // namespace engine

// The bar above a fighter. It looks at the player, and what was lost last fades away a moment later.
class HpController : public Component {
public:
    void SetHpImage(bool isEnemy);
    void UpdateHpVal(float val);   // of the full health
    void UpdateShield(float val);  // of what the shields were at first; 0: there is none

    void ShowHP();
    void ShowForAWhile();
    void PlayHideTween();

    void OnLateFrame() override;

private:
    BOUND(HpController)
    void ShowTween();

    Handle<CanvasGroup> canvasGroup;
    Handle<Image> hpImage, hpShadow, shieldImage;
    Color own{0.39f, 0.81f, 0.55f, 1}, enemy{0.88f, 0.38f, 0.31f, 1};
    Tweener tween;  // that hides it
};

#pragma once
#include "engine/motion/Tweener.h"

class BloodImage;
namespace engine {
class CanvasGroup;
class Image;
class Slider;
}  // namespace engine

// The bar above a fighter. It looks at the player, and what was lost last fades away a moment later. A fighter's own
// template has only a placeholder, `hpImage`, that says where the bar stands and how large it is.
class HpController : public Component {
public:
    Handle<Image> hpImage;

    void SetSizeAndPos(Vector2 size, Vector3 pos, int maxCount);  // `maxCount`: number of segments
    void SetHpImage(const std::string& imgName);                  // name of its colours
    void UpdateHpVal(float val, bool isShield);                   // 0 to 1
    void UpdateHpOnlyValue(float val);                            // the health below a shield, without an animation

    void ShowHP();
    void PlayHideTween();
    void StopHideTween();
    void HideAll();

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(HpController)
    void ShowShield(bool isShown);
    void SetShadow(float fill, float last);
    void ShowTween();
    void MoveShadow(double thousandths);

    Handle<CanvasGroup> canvasGroup;
    Handle<Slider> hpSlider;
    Handle<BloodImage> blood;
    Handle<Image> hpBg, hpShadow, shieldImage, shieldBg;
    Tweener tween;        // fades the bar out
    float lastValue = 1;  // the value from which the shadow falls
};

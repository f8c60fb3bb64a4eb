#pragma once
#include "engine/motion/Tweener.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// Fills a bar step by step with a glow. When a goal is reached and the next one begins, it first runs full.
class SliderValueAddEffectLogic : public Component {
public:
    void SetSliderCompent(Handle<Slider> bar, Handle<Text> text);  // the text shows "80/100", and may be missing
    void ShowValue(float value, int total);                        // this part of the goal, at once
    void AddSliderValue(float endValue, int total);                // up to this part of it
    void PlaySliderEffect(bool isShow);
    void FlyToEffect(const Handle<SceneObject>& obj,
                     const Handle<SceneObject>& pos);                            // three copies, one after the other
    void FlyTo(const Handle<SceneObject>& obj, const Handle<SceneObject>& pos);  // one more, slower than the last

    void OnEnable() override { PlaySliderEffect(false); }

private:
    BOUND(SliderValueAddEffectLogic)
    void AimAt(float value, int total);
    void FillTo(float value, Delegate<void()> done);
    void ShowProgress(double value);

    Handle<SceneObject> SliderEffect;  // the glow
    Handle<Slider> slider;
    Handle<Text> progress;
    Tweener mTween;
    int totalExp = 0;  // the goal
    int timer = 0;     // copies that have set off
    float lastValue_ = 0;
};

#pragma once
#include "engine/motion/Tweener.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// Fills a bar smoothly, with a glow. If one goal is reached and the next one begins, it first fills completely.
class SliderValueAddEffectLogic : public Component {
public:
    // Sets the bar, and a text such as "80/100", which may be missing.
    void SetSliderCompent(Handle<Slider> bar, Handle<Text> text);
    void ShowValue(float value, int total);          // shows this part of the goal at once
    void AddSliderValue(float endValue, int total);  // fills the bar up to this part of the goal
    void PlaySliderEffect(bool isShow);
    // Lets three copies of `obj` fly to `pos`, one after the other.
    void FlyToEffect(const Handle<SceneObject>& obj, const Handle<SceneObject>& pos);
    // Lets one more copy of `obj` fly to `pos`, slower than the previous one.
    void FlyTo(const Handle<SceneObject>& obj, const Handle<SceneObject>& pos);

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
    int totalExp = 0;  // the goal, at which the bar is full
    int timer = 0;     // number of copies that have started
    float lastValue_ = 0;
};

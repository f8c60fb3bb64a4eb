#pragma once

// Fills a progress bar smoothly, with a glow. If a new goal begins, such as the next level, the bar first fills to its
// end and then starts at 0 again.
class SliderValueAddEffectLogic : public Component {
public:
    // Sets the bar, and a text such as "80/100", which may be missing.
    void SetSliderCompent(Handle<Slider> bar, Handle<Text> text);
    void ShowValue(float value, int total);  // fills the bar at once; `value`: share of the goal `total`, from 0 to 1
    // Fills the bar smoothly; `endValue`: share of the goal `total`, from 0 to 1.
    void AddSliderValue(float endValue, int total);
    void PlaySliderEffect(bool isShow);
    // Lets three copies of `obj` fly to `pos`. They start together and arrive one after the other.
    void FlyToEffect(const Handle<SceneObject>& obj, const Handle<SceneObject>& pos);
    // Lets one more copy of `obj` fly to `pos`, slower than the previous one.
    void FlyTo(const Handle<SceneObject>& obj, const Handle<SceneObject>& pos);

    void OnEnable() override { PlaySliderEffect(false); }

private:
    BOUND(SliderValueAddEffectLogic)
    void AimAt(float value, int total);
    void FillTo(float value, Delegate<void()> done);
    void ShowProgress(double value);

    Handle<SceneObject> SliderEffect;  // glow of the bar, visible while the bar fills
    Handle<Slider> slider;
    Handle<Text> progress;
    Tweener mTween;
    int totalExp = 0;  // the goal, at which the bar is full
    int timer = 0;     // number of copies that have begun to fly since the latest FlyToEffect
    float lastValue_ = 0;
};

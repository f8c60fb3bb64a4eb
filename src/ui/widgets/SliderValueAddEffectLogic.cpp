#include "ui/widgets/SliderValueAddEffectLogic.h"

#include "core/OvrenUtils.h"

BIND(SliderValueAddEffectLogic, SliderEffect, slider, progress)

namespace {
constexpr float kFillTime = 0.5f;
}

void SliderValueAddEffectLogic::SetSliderCompent(Handle<Slider> bar, Handle<Text> text) {
    slider = std::move(bar);
    progress = std::move(text);
}

void SliderValueAddEffectLogic::ShowValue(float value, int total) {
    AimAt(value, total);
    slider->SetValue(value);
    ShowProgress(value);
}

void SliderValueAddEffectLogic::AddSliderValue(float endValue, int total) {
    const bool isNextGoal = (totalExp > 0 && totalExp != total) || lastValue_ > endValue;
    if (isNextGoal)
        return FillTo(1, {this, [this, endValue, total] {
                              totalExp = total;
                              lastValue_ = 0;
                              slider->SetValue(0);
                              AddSliderValue(endValue, total);
                          }});
    AimAt(endValue, total);
    FillTo(endValue, {});
}

void SliderValueAddEffectLogic::AimAt(float value, int total) {
    totalExp = total;
    lastValue_ = value;
    slider->onChange.Remove(this, &SliderValueAddEffectLogic::ShowProgress);
    slider->onChange.Add(this, &SliderValueAddEffectLogic::ShowProgress);
}

void SliderValueAddEffectLogic::FillTo(float value, Delegate<void()> done) {
    mTween.Kill();
    mTween = Tweener::Slide(slider, value, kFillTime);
    mTween.OnStart(this, [this] { PlaySliderEffect(true); }).OnComplete(this, [this, done] {
        PlaySliderEffect(false);
        done();
    });
}

void SliderValueAddEffectLogic::ShowProgress(double value) {
    const double rounding = 0.001 + totalExp * 1e-7;  // `value` has only single precision
    const auto reached = static_cast<int>(std::ceil(totalExp * value - rounding));
    if (progress) progress->SetText(OvrenUtils::OutOf(reached, totalExp));
}

void SliderValueAddEffectLogic::PlaySliderEffect(bool isShow) {
    if (SliderEffect) SliderEffect->SetActive(isShow);
}

void SliderValueAddEffectLogic::FlyToEffect(const Handle<SceneObject>& obj, const Handle<SceneObject>& pos) {
    timer = 0;
    for (int i = 0; i < 3; ++i) FlyTo(obj, pos);
}

void SliderValueAddEffectLogic::FlyTo(const Handle<SceneObject>& obj, const Handle<SceneObject>& pos) {
    const auto earlier = static_cast<float>(timer++);
    const auto copy = obj->Clone(obj->Parent());
    copy->SetActive(true);
    Tweener::Scale(copy, 0.5f, 0.5f + 0.2f * earlier).SetDelay(0.1f);
    Tweener::Move(copy, pos->Position(), 0.5f + 0.15f * earlier).OnComplete([copy] { copy->DestroyAfter(0.05); });
}

#include "ui/widgets/SliderHandleOnPress.h"

#include "engine/data/WholeNumber.h"

BIND(SliderHandleOnPress, OnInputFieldChange)

void SliderHandleOnPress::Init(int min, int max, Delegate<void(int)> onValue) {
    OnValueC = std::move(onValue);
    if (!parmSlider) {
        parmSlider = GetComponent<Slider>();
        parmSlider->onChange.Add(this, &SliderHandleOnPress::OnValueCHange);
    }
    parmSlider->SetWholeNumbers(true);
    parmSlider->SetRange(min, max);
}

void SliderHandleOnPress::OnInputFieldChange(std::string str) {
    const auto number = ParseWhole(str);
    if (parmSlider && number) parmSlider->SetValue(*number);
}

void SliderHandleOnPress::OnValueCHange(double value) {
    if (parmSlider->Min() <= parmSlider->Max()) OnValueC(static_cast<int>(value));
}

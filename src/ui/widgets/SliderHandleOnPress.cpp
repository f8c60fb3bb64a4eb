#include "ui/widgets/SliderHandleOnPress.h"

#include <charconv>

#include "engine/controls/Slider.h"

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
    int number = 0;
    const char* end = str.data() + str.size();
    const auto read = std::from_chars(str.data(), end, number);
    if (parmSlider && read.ec == std::errc() && read.ptr == end) parmSlider->SetValue(number);
}

void SliderHandleOnPress::OnValueCHange(double value) {
    if (parmSlider->Min() <= parmSlider->Max()) OnValueC(static_cast<int>(value));
}

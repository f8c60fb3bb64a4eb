#pragma once
#include <string>

namespace engine {
class Slider;
}

// Chooses an amount: the slider of its object, and a field for the number beside it. They say change="OnValueCHange"
// and change="OnInputFieldChange".
class SliderHandleOnPress : public Component {
public:
    void Init(int min, int max, Delegate<void(int)> onValue);
    void OnInputFieldChange(std::string str);  // held within the range; what is no number is ignored
    void OnValueCHange(double value);

private:
    BOUND(SliderHandleOnPress)
    Handle<Slider> parmSlider;
    Delegate<void(int)> OnValueC;
};

#pragma once

// Chooses an amount with the slider of its object. A field for the number beside it says change="OnInputFieldChange".
class SliderHandleOnPress : public Component {
public:
    void Init(int min, int max, Delegate<void(int)> onValue);
    void OnInputFieldChange(std::string str);  // sets the typed number, clamped to the range; ignores any other text

private:
    BOUND(SliderHandleOnPress)
    void OnValueCHange(double value);

    Handle<Slider> parmSlider;
    Delegate<void(int)> OnValueC;
};

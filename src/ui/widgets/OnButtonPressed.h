#pragma once
#include "ui/widgets/RepeatButton.h"

// A button that acts when it is tapped, and repeatedly while it is held down, such as the plus beside an amount:
//
//     <step-button text="+" onPress="AddCount"/>
class OnButtonPressed : public RepeatButton {
public:
    void OnPointerClick(const PointerEvent&) override {
        if (!hadInvoke) Press();  // if the button was held down, it has already acted, and letting go does nothing
    }
    void OnSubmit() override { Press(); }
    void OnFrame() override;

private:
    BOUND(OnButtonPressed)
    float delayTime = 0.1f;     // seconds of a press before it repeats
    float intervalTime = 0.1f;  // seconds from one repetition to the next
    double lastIsDownTime = 0;  // game time of the last repetition
};

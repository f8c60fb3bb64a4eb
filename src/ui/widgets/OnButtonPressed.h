#pragma once
#include "ui/widgets/RepeatButton.h"

// Acts when it is tapped, and again and again while it is held down, such as the plus beside an amount:
//
//     <step-button text="+" onPress="AddCount"/>
class OnButtonPressed : public RepeatButton {
public:
    void OnPointerClick(const PointerEvent&) override {
        if (!hadInvoke) Press();  // otherwise the player held it until the amount was right
    }
    void OnSubmit() override { Press(); }
    void OnFrame() override;

private:
    BOUND(OnButtonPressed)
    float delayTime = 0.1f;     // seconds until it repeats, in each press anew
    float intervalTime = 0.1f;  // seconds from one repetition to the next
    double lastIsDownTime = 0;  // game time of the last repetition
};

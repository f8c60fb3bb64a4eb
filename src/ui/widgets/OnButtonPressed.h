#pragma once
#include "ui/widgets/RepeatButton.h"

// Acts when it is tapped, and again and again while it is held down, such as the plus beside an amount:
//
//     <button text="+"><OnButtonPressed onPress="AddCount"/></button>
class OnButtonPressed : public RepeatButton {
public:
    OnButtonPressed() { interval = 0.4f; }

    void OnPointerClick(const PointerEvent&) override {
        if (!hadInvoke) Press();  // who lets go at the right number wants no more
    }
    void OnSubmit() override { Press(); }

private:
    BOUND(OnButtonPressed)
};

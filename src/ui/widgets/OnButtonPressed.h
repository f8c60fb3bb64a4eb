#pragma once
#include "ui/widgets/RepeatButton.h"

// Acts when it is tapped, and again and again while it is held down, such as the plus beside a volume:
//
//     <button text="+"><OnButtonPressed onPress="AddCount"/></button>
class OnButtonPressed : public RepeatButton {
public:
    OnButtonPressed() { interval = 0.4f; }

    void OnPointerClick(const PointerEvent&) override { Press(); }

private:
    BOUND(OnButtonPressed)
};

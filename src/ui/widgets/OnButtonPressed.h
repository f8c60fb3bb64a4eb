#pragma once
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"

// Acts when it is tapped, and again and again while it is held down, such as the plus beside an amount:
//
//     <button text="+"><OnButtonPressed onPress="AddCount"/></button>
class OnButtonPressed : public Component, public PointerHandler {
public:
    BoundCalls onPress;  // what its template says; comes first
    Signal<> onPressed;

    bool HandlesPress() const override { return true; }
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override { isDown = false; }
    void OnPointerExit(const PointerEvent&) override { isDown = false; }
    void OnPointerClick(const PointerEvent&) override;

    void OnFrame() override;
    void OnDisable() override { isDown = false; }

private:
    BOUND(OnButtonPressed)
    void Press();

    float delayTime = 0.1f;     // seconds of holding, all presses together, before it first repeats
    float intervalTime = 0.1f;  // and between the repetitions
    bool isDown = false;
    double lastIsDownTime = 0;
};

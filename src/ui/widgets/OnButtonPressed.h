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
    void OnPointerUp(const PointerEvent&) override { nextPress_.reset(); }
    void OnPointerExit(const PointerEvent&) override { nextPress_.reset(); }
    void OnPointerClick(const PointerEvent&) override;

    void OnFrame() override;
    void OnDisable() override { nextPress_.reset(); }

private:
    BOUND(OnButtonPressed)
    void Press();

    float delayTime = 0.4f, intervalTime = 0.1f;  // seconds before the first repetition, and between them
    std::optional<double> nextPress_;             // while it is held down
    bool hasRepeated_ = false;
};

#pragma once
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"

// Acts while it is held down: after a while once, or in every frame. Taps are up to a button on the same object.
class RepeatButton : public Component, public PointerHandler {
public:
    BoundCalls onPress;  // what its template says; comes first
    Signal<> onPressed;
    void Release() { isPointerDown = false; }  // ends the press, although the finger is still down

    bool HandlesPress() const override { return true; }
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override { isPointerDown = false; }
    void OnPointerExit(const PointerEvent&) override { isPointerDown = false; }

    void OnFrame() override;
    void OnDisable() override { isPointerDown = false; }

protected:
    void Press();

    bool isPointerDown = false;
    bool hadInvoke = false;  // it has acted in the last press
    double recordTime = 0;   // game time at which the last press began

private:
    BOUND(RepeatButton)
    float interval = 1;  // seconds until it acts, in each press anew
    bool invokeOnce = false;
};

#pragma once

// Acts while it is held down: after an interval, either once or in every frame. Taps are handled by a button on the
// same object.
class RepeatButton : public Component, public PointerHandler {
public:
    // Operations that the window's XML names in its attribute onPress; called before the signal onPressed.
    BoundCalls onPress;
    Signal<> onPressed;
    bool IsHeld() const { return isPointerDown; }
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
    bool hadInvoke = false;  // whether the latest press has acted
    double recordTime = 0;   // game time at which the last press began

private:
    BOUND(RepeatButton)
    float interval = 1;  // seconds of a press before it acts
    bool invokeOnce = false;
};

#pragma once

// Makes an object react to taps as the template says. Unlike a button, it doesn't look pressed.
class RaycastEvent : public Component, public PointerHandler {
public:
    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent&) override { RunCalls(onClickEvent, *this); }

private:
    BOUND(RaycastEvent)
    BoundCalls onClickEvent;
};

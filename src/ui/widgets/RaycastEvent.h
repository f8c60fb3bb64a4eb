#pragma once
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"

// Has a tap on its object do what the template says, without the looks of a button.
class RaycastEvent : public Component, public PointerHandler {
public:
    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent&) override { RunCalls(onClickEvent, *this); }

private:
    BOUND(RaycastEvent)
    BoundCalls onClickEvent;
};

#pragma once
#include "engine/input/PointerEvent.h"

// Holds what lies over the scene and moves along with it, such as names and bubbles. A tap presses them; a finger that
// drags means the scene.
class SceneOverlay : public Component, public PointerHandler {
public:
    bool HandlesDrag() const override { return true; }  // so whatever it came down on is no longer pressed
    bool IsGliding() const override;
    void OnInitializePotentialDrag(const PointerEvent&) override;  // what is touched must not slip away

private:
    BOUND(SceneOverlay)
};

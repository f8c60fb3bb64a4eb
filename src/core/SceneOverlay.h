#pragma once
#include "engine/input/PointerEvent.h"

// Holds what lies over the scene and moves along with it, such as names and bubbles. A tap presses them; a finger that
// drags means the scene.
class SceneOverlay : public Component, public PointerHandler {
public:
    bool HandlesDrag() const override { return true; }  // makes a drag release the pressed bubble
    bool IsGliding() const override;
    // Stops the camera, so that the touched bubble doesn't slip away.
    void OnInitializePotentialDrag(const PointerEvent&) override;

private:
    BOUND(SceneOverlay)
};

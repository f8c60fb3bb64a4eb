#pragma once

// The parent of names and bubbles that lie over the scene and move along with it. A tap presses them, but a drag moves
// the scene.
class SceneOverlay : public Component, public PointerHandler {
public:
    // Takes drags, so that a drag releases the bubble under the finger instead of tapping it.
    bool HandlesDrag() const override { return true; }
    bool IsGliding() const override;
    // Stops the camera, so that the touched bubble doesn't slip away.
    void OnInitializePotentialDrag(const PointerEvent&) override;

private:
    BOUND(SceneOverlay)
};

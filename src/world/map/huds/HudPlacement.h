#pragma once

// Keeps a HUD over something on the world map; the higher the camera, the smaller it is.
class HudPlacement {
public:
    // Returns whether the HUD is on the screen.
    bool Place(SceneObject& hud, const SceneObject& target, float minScalar);

private:
    bool isParked_ = false;  // whether the target is out of view, so that the HUD stands far outside the screen
};

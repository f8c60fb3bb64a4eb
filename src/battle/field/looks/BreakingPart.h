#pragma once

// A part of a building that breaks off when the building has lost enough health.
class BreakingPart : public Component {
public:
    bool Refresh(float healthRatio);  // returns whether the part has just broken off

private:
    BOUND(BreakingPart)

    float health = 0.5f;                // share of the building's health at which the part breaks off
    Handle<SceneObject> whole, broken;  // the part, and what appears in its place, such as smoke
};

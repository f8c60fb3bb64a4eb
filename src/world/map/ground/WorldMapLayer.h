#pragma once
#include "world/map/ViewLevel.h"

// A layer of the world map that shows different details at each view level.
class WorldMapLayer : public Component {
public:
    void Show(ViewLevel level);

private:
    BOUND(WorldMapLayer)

    // Details for a low, a medium and a high camera; each may be missing in the scene.
    Handle<SceneObject> lowLevel, midLevel, highLevel;
};

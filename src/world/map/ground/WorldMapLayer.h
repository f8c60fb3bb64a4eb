#pragma once
#include "world/map/ViewLevel.h"

// A layer of the world map that shows different details at each view level.
class WorldMapLayer : public Component {
public:
    void Show(ViewLevel level);

private:
    BOUND(WorldMapLayer)

    Handle<SceneObject> lowLevel, midLevel, highLevel;  // each may be missing in the scene
};

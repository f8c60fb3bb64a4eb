#pragma once
#include "world/map/ViewLevel.h"

// A layer of the world map that shows other details from each height.
class WorldMapLayer : public Component {
public:
    void Show(ViewLevel level);

private:
    BOUND(WorldMapLayer)

    Handle<SceneObject> lowLevel, midLevel, highLevel;  // each may be missing
};

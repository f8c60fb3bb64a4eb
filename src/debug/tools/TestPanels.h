#pragma once
#include "debug/menu/DebugGui.h"

// A component that a developer adds to a scene to try it out. It shows a button that leads back to the city.
class TestVideo : public DebugScreen {
public:
    void OnGUI(DebugGui& gui) override;

private:
    BOUND(TestVideo)
};

// A component with which a developer tries out a scene's lightmaps. One of its buttons replaces them by empty ones.
class LightmapLoader : public DebugScreen {
public:
    void OnGUI(DebugGui& gui) override;

private:
    BOUND(LightmapLoader)

    std::vector<std::string> ligthList = {"lightmap-0_comp_light", "lightmap-0_comp_dir"};
    std::vector<std::string> objects_ = {"capsule", "plane", "sphere"};
    size_t emptyLightmaps_ = 0;
};

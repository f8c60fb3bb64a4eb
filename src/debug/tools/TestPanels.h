#pragma once
#include "debug/menu/DebugGui.h"

// Shows a button that leads back to the city, in scenes that a developer has opened to try them out.
class TestVideo : public DebugScreen {
public:
    void OnGUI(DebugGui& gui) override;

private:
    BOUND(TestVideo)
};

// Shows how a scene looks when its lightmaps are empty.
class LightmapLoader : public DebugScreen {
public:
    void OnGUI(DebugGui& gui) override;

private:
    BOUND(LightmapLoader)

    std::vector<std::string> ligthList = {"lightmap-0_comp_light", "lightmap-0_comp_dir"};
    std::vector<std::string> objects_ = {"capsule", "plane", "sphere"};
    size_t emptyLightmaps_ = 0;
};

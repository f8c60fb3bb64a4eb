#pragma once
#include "world/map/ground/Landscape.h"

// Puts trees and rocks on the tiles in view, as the landscape has them, and takes them away where a node stands.
// In a lake it is the other way round: there a node gets an islet.
class MapScenery : public Component {
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(MapScenery)

    struct Growth {
        // Without a pattern the tile is bare; without a copy nothing is shown at the moment.
        Handle<SceneObject> pattern, copy;
    };
    void MarkChanged() { hasChanged_ = true; }
    Handle<SceneObject> PatternAt(const Landscape& land, int x, int y) const;
    void Plant(Growth& growth, int x, int y);
    void Uproot(Growth& growth);

    std::vector<Handle<SceneObject>> woods, dryWoods, stones, ashes;  // the patterns, which are switched off
    Handle<SceneObject> islet;
    std::map<std::pair<int, int>, Growth> tiles_;
    std::map<const SceneObject*, std::vector<Handle<SceneObject>>> spare_;  // unused copies; key: their pattern
    std::array<int, 4> view_{};
    bool hasChanged_ = true;
};

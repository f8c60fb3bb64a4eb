#pragma once
#include "world/map/ground/Landscape.h"

// Puts trees and rocks on the tiles in view, as Landscape describes the land, but not where a node stands. If a node
// stands in the water, it gets an islet.
class MapScenery : public Component {
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(MapScenery)

    struct Growth {
        // `pattern`: the object that is copied onto the tile; nothing if the tile is always bare. `copy`: the copy that
        // the tile shows now; nothing if it shows none.
        Handle<SceneObject> pattern, copy;
    };
    void MarkChanged() { hasChanged_ = true; }
    Handle<SceneObject> PatternAt(const Landscape& land, int x, int y) const;
    void Plant(Growth& growth, int x, int y);
    void Uproot(Growth& growth);

    std::vector<Handle<SceneObject>> woods, dryWoods, stones, ashes;  // inactive objects that are copied onto the tiles
    Handle<SceneObject> islet;
    std::map<std::pair<int, int>, Growth> tiles_;
    // Unused copies, keyed by the object that they were copied from.
    std::map<const SceneObject*, std::vector<Handle<SceneObject>>> spare_;
    std::array<int, 4> view_{};
    bool hasChanged_ = true;
};

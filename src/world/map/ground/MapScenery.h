#pragma once
#include "world/map/ViewLevel.h"
#include "world/map/ground/Landscape.h"

// Puts trees, rocks and sights on the tiles in view, as Landscape describes the land, but not where a node stands. If a
// node stands in the water, it gets an islet. With a `spacing` above 1, it puts a landmark into some squares of that
// many tiles instead.
class MapScenery : public Component {
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(MapScenery)

    struct Growth {
        Handle<SceneObject> pattern;       // the object that belongs on the tile; nothing if the tile is always bare
        Handle<SceneObject> copied, copy;  // `copy` stands on the tile now, and was made from the object `copied`
        bool isSmall = false;              // a small plant, stone or sight, which is hidden from a high camera
        bool isWater = false;              // a node on this tile needs an islet
        // The exact place of a bridge, in tiles, and its angle. Other objects stand anywhere on their tile.
        std::optional<Vector3> site;
        // The tile of a landmark close by. The object is hidden unless a node has taken the landmark's place.
        std::optional<std::pair<int, int>> landmark;
    };
    void MarkChanged() { hasChanged_ = true; }
    int SquareOf(int place) const;  // column or row of the square that holds this column or row of tiles
    // Returns the tile of this square that may have an object.
    std::pair<int, int> SiteIn(int column, int row) const;
    // Returns the tile with an object, if it is this one or one beside it.
    std::optional<std::pair<int, int>> FindNear(const Landscape& land, int x, int y) const;
    // Returns whether this square's landmark would touch the one of a square to the left or below.
    bool IsCrowded(const Landscape& land, int column, int row) const;
    // Returns whether a node leaves no room for this object.
    bool IsCovered(int x, int y, const Handle<SceneObject>& pattern) const;
    Growth GrowthAt(const Landscape& land, int x, int y) const;
    // Returns where a path crosses a river on this tile: the place, in tiles, and the path's angle in degrees. `spot`
    // describes the tile's middle.
    static std::optional<Vector3> CrossingAt(const Landscape& land, Landscape::Spot spot, int x, int y);
    void Show(Growth& growth, const Handle<SceneObject>& pattern, int x, int y);
    void Uproot(Growth& growth);

    // Inactive objects that are copied onto the tiles. There are trees for each of the four regions.
    std::vector<Handle<SceneObject>> mossTrees, meadowTrees, heathTrees, steppeTrees, stones, sights, ashes;
    std::vector<Handle<SceneObject>> mossPlants, meadowPlants, heathPlants, steppePlants;  // on tiles without a tree
    std::vector<Handle<SceneObject>> landmarks, dryLandmarks, blackLandmarks;              // in different regions
    Handle<SceneObject> reeds, lilies, boat, islet, bridge, blackBridge;                   // `blackBridge` spans lava
    int spacing = 1;             // side of the squares of tiles that get one object each
    Handle<MapScenery> greater;  // landmarks, which need the room of several tiles
    std::map<std::pair<int, int>, Growth> tiles_;
    // Unused copies, keyed by the object that they were copied from.
    std::map<const SceneObject*, std::vector<Handle<SceneObject>>> spare_;
    std::array<int, 4> view_{};
    bool hasChanged_ = true, isPlacing_ = false;
    ViewLevel level_ = ViewLevel::None;
    bool isHigh_ = false;  // whether the camera is so high that fewer and larger objects are shown
};

#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// The nodes that grow on the map by themselves. The map is cut into patches, each with one node or none. Which one
// follows from the patch's number alone. The levels rise towards the middle.
class Wilds {
public:
    static constexpr int kPatchSide = 4;         // tiles
    static constexpr int kHealthOfAPower = 100;  // health of a boss for each point of its power
    static int PatchOf(MapTile tile) { return tile.x / kPatchSide * kMapSize + tile.y / kPatchSide; }
    static MapRules::Square SquareOf(MapTile tile);  // the patch around the tile

    // Kinds of nodes, by the numbers that players' searches use. Great deposits can't be searched for.
    enum Kind { Monster = 1, Boss, Metal, Energy, Velium, Aether, Crystals, GroupBoss, GreatDeposit };

    Wilds();
    std::optional<MapNode> Make(int kind, int level) const;  // nothing when the tables have no such row
    int HighestLevel(int kind) const;
    // Returns the node that grows in the patch around the tile, if any. `generation` counts the earlier nodes of the
    // patch; each has its own place and level.
    std::optional<MapNode> Grow(MapTile tile, int generation) const;

private:
    // Strength of the nodes there, from 1 to 10; 0 in the king's area, where none grow.
    int RichnessAt(MapTile tile) const;

    std::map<std::pair<int, int>, MapNode> samples_;       // keyed by kind and level
    std::vector<std::pair<MapRules::Square, int>> areas_;  // with their richness, the innermost first
};

}  // namespace server

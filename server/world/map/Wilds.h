#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// The nodes that grow on the map by themselves. The map is cut into patches, each with one node or none. The patch's
// number decides the kind of the node. Place and level change with each new node of the patch. The levels rise towards
// the middle of the map.
class Wilds {
public:
    static constexpr int kPatchSide = 4;         // tiles along each side of a patch
    static constexpr int kHealthOfAPower = 100;  // health of a boss for each point of its power
    static int PatchOf(MapTile tile) { return tile.x / kPatchSide * kMapSize + tile.y / kPatchSide; }
    static MapRules::Square SquareOf(MapTile tile);  // returns the area of the patch that contains the tile

    // Kinds of nodes, by the numbers that players' searches use. Players can't search for great deposits, which are
    // only for the alliances whose land they touch.
    enum Kind { Monster = 1, Boss, Metal, Energy, Velium, Aether, Crystals, GroupBoss, GreatDeposit };

    Wilds();
    // Returns a node of this kind (see Kind) and level, whose tile isn't set yet. Returns nothing if the tables have no
    // such node.
    std::optional<MapNode> Make(int kind, int level) const;
    int HighestLevel(int kind) const;
    // Returns the node that grows in the patch around the tile, if any. `generation` counts the earlier nodes of the
    // patch; each has its own place and level. `strength` is the level of the strongest husks that may grow here, and
    // most others come close to it; 0 means that only the place decides. Nothing grows in lakes and rivers, and on
    // cliffs only if the patch has no level ground.
    std::optional<MapNode> Grow(MapTile tile, int generation, int strength = 0) const;

private:
    // Returns how strong the nodes around a tile are, from 1 to 9; 0 in the king's area, where none grow.
    int RichnessAt(MapTile tile) const;
    // Returns the level of the strongest nodes of this kind around the city of a player who has beaten husks of the
    // level `strength`. The player can attack all bosses up to this level.
    int HighestNear(int kind, int strength) const;

    // Nodes without a tile, of which Make returns copies; keyed by kind and level.
    std::map<std::pair<int, int>, MapNode> samples_;
    // The areas of the map, the innermost first, each with the strength of its nodes.
    std::vector<std::pair<MapRules::Square, int>> areas_;
};

// Returns how many husks stand on a monster's tile. A victory counts as one over each of them.
int HusksOn(const MapNode& monster);

}  // namespace server

#pragma once
#include "rules/MapRules.h"
#include "server/host/Handler.h"

namespace server {

struct MapTile {
    int32_t x = 0, y = 0;
    bool operator==(const MapTile&) const = default;
    BOUND_RECORD(MapTile)

    // Returns the tile of this point. Throws a Refusal if the point is outside the map.
    static MapTile Of(const Ref<Msg::WPoint>& point);
    Msg::WPoint Point() const { return {.x = x, .y = y}; }
    // Returns the tile in the form for messages to this player. It includes the number of the server that the player
    // has chosen.
    Ref<Msg::WPoint> For(Player& viewer) const;
    float DistanceTo(MapTile other) const { return MapRules::Distance(Point(), other.Point()); }
    MapRules::Square Around(int reach) const { return {x - reach, y - reach, x + reach, y + reach}; }
};

// Something that stands on the map. Its NodeKind says how it looks and what can be done with it.
struct MapNode {
    MapTile tile;
    int32_t type = 0, cid = 0, level = 0;  // `cid`: id in the table for this type of node, such as Monster
    int32_t width = 1;
    // Uid of the player whose city this is, or for whom this deposit was created, to learn how to gather. 0 for other
    // nodes.
    int64_t owner = 0;
    int64_t stock = 0;  // deposit: amount that can still be gathered; boss: remaining health
    // When the node disappears; 0 means never. For an empty great deposit, which never disappears: when it is full
    // again.
    int64_t until = 0;
    bool isWild = false;           // the node grew by itself (see Wilds); when it is gone, another one grows
    std::vector<int64_t> marches;  // ids of the marches that stay here
    BOUND_RECORD(MapNode)

    // Returns a node of this type, with the width that the tables give to the type.
    static MapNode Make(int type, int cid, int level, int64_t stock = 0);
    MapRules::Square Footprint() const { return MapRules::Footprint(tile.x, tile.y, width); }
    bool IsSameAs(const MapNode& other) const {
        return tile == other.tile && type == other.type && cid == other.cid && owner == other.owner;
    }
};

// Registers a function that returns nodes that stand on the map from the beginning, at places that the tables name.
using Landmarks = Registry<struct LandmarksList, std::vector<MapNode>()>;

// Gives access to all nodes of the map. Only changed nodes are stored; the others are computed from Wilds and
// Landmarks. Nodes are returned as copies. To change one, `Put` the changed copy: players who look at the place then
// see the change.
class Atlas {
public:
    explicit Atlas(World& world) : world_(world) {}

    std::optional<MapNode> At(MapTile tile);  // returns the node whose `tile` this is, not one that only covers it
    std::optional<MapNode> Now(const MapNode& before);  // returns the node in its present state; nothing if it is gone
    std::vector<MapNode> In(const MapRules::Square& area);  // returns all nodes that reach into the area
    // Returns the nodes that reach into the area, except those that grow by themselves (see Wilds) and have never
    // changed. This is much faster than In.
    std::vector<MapNode> BuiltIn(const MapRules::Square& area);

    // Returns whether cities and buildings may stand in the area, and no node does, apart from the one on the tile
    // `apartFrom`.
    bool IsFree(const MapRules::Square& area, std::optional<MapTile> apartFrom = {});
    // Returns the nearest free place for a node of this width, if possible on level ground.
    MapTile FreeNear(MapTile tile, int width);

    void Put(const MapNode& node, bool isCityMove = false);
    void Remove(const MapNode& node, bool isDefeated = false);
    // Sets how strong the wild nodes of the patch around the tile are; see Wilds::Grow. Changes nothing while a march
    // is on its way to the present one, or stays there.
    void SetStrength(MapTile tile, int strength);
    // Puts a node on a free place near this tile. If its `until` is 0, it disappears after the usual time.
    MapNode CallUp(MapNode node, MapTile near);

private:
    World& world_;
};

}  // namespace server

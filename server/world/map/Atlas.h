#pragma once
#include "msg/dataModel.h"
#include "rules/MapRules.h"
#include "server/host/Handler.h"

namespace server {

struct MapTile {
    int32_t x = 0, y = 0;
    bool operator==(const MapTile&) const = default;
    BOUND_RECORD(MapTile)

    static MapTile Of(const Ref<Msg::WPoint>& point);  // refuses a point outside the map
    Msg::WPoint Point() const { return {.x = x, .y = y}; }
    // Returns the point with the number of the server that the viewer has chosen.
    Ref<Msg::WPoint> For(Player& viewer) const;
    float DistanceTo(MapTile other) const { return MapRules::Distance(Point(), other.Point()); }
    MapRules::Square Around(int reach) const { return {x - reach, y - reach, x + reach, y + reach}; }
};

// Something that stands on the map. Its NodeKind says how it looks and what can be done with it.
struct MapNode {
    MapTile tile;
    int32_t type = 0, cid = 0, level = 0;  // `cid` is the row in the table for this type of node
    int32_t width = 1;
    int64_t owner = 0;             // the player whose city this is, or for whom a search has created the node
    int64_t stock = 0;             // what is left to gather, or the health that is left
    int64_t until = 0;             // when the node disappears by itself; 0 means never
    bool isWild = false;           // the node belongs to the wilds: when it is gone, another one grows
    std::vector<int64_t> marches;  // ids of the marches that stay here
    BOUND_RECORD(MapNode)

    // Returns a node with the width from the tables.
    static MapNode Make(int type, int cid, int level, int64_t stock = 0);
    MapRules::Square Footprint() const { return MapRules::Footprint(tile.x, tile.y, width); }
    bool IsSameAs(const MapNode& other) const {
        return tile == other.tile && type == other.type && cid == other.cid && owner == other.owner;
    }
};

// Nodes that are there from the beginning, at places that the tables name.
struct Landmarks : Registry<Landmarks, std::vector<MapNode>()> {
    using Registry::Registry;
};

// Which node stands where. Only what has changed is stored. The rest follows from the Wilds and the Landmarks. Nodes
// are returned as copies: change one and `Put` it back. Players who look at the place see the change.
class Atlas {
public:
    explicit Atlas(World& world) : world_(world) {}

    std::optional<MapNode> At(MapTile tile);            // returns the node whose own tile this is
    std::optional<MapNode> Now(const MapNode& before);  // returns the node in its present state; nothing if it is gone
    std::vector<MapNode> In(const MapRules::Square& area);  // returns all nodes that reach into the area
    // Returns the nodes that reach into the area, without untouched wild ones. This is much faster than In.
    std::vector<MapNode> BuiltIn(const MapRules::Square& area);

    // Returns whether the area has no nodes and is fit to settle.
    bool IsFree(const MapRules::Square& area, std::optional<MapTile> apartFrom = {});
    MapTile FreeNear(MapTile tile, int width);

    void Put(const MapNode& node, bool isCityMove = false);
    void Remove(const MapNode& node, bool isDefeated = false);
    // Puts a node at a free place near this tile. If it has no end yet, it disappears after a while.
    MapNode CallUp(MapNode node, MapTile near);

private:
    World& world_;
};

}  // namespace server

#pragma once
#include "msg/dataModel.h"
#include "rules/MapRules.h"
#include "server/host/Handler.h"

namespace server {

struct MapTile {
    int32_t x = 0, y = 0;
    bool operator==(const MapTile&) const = default;
    BOUND_RECORD(MapTile)

    static MapTile Of(const Ref<Msg::WPoint>& point);  // refuses what is not on the map
    Msg::WPoint Point() const { return {.x = x, .y = y}; }
    Ref<Msg::WPoint> For(Player& viewer) const;  // on the server that he believes to play on
    float DistanceTo(MapTile other) const { return MapRules::Distance(Point(), other.Point()); }
    MapRules::Square Around(int reach) const { return {x - reach, y - reach, x + reach, y + reach}; }
};

// Something that stands on the map. What it is like and what can be done with it says its NodeKind.
struct MapNode {
    MapTile tile;
    int32_t type = 0, cid = 0, level = 0;  // cid: its row in the table of its kind
    int32_t width = 1;
    int64_t owner = 0;             // a city's player; the player for whom something was called up
    int64_t stock = 0;             // what is left to gather, or of its health
    int64_t until = 0;             // when it goes by itself; 0: never
    bool isWild = false;           // it has grown here, and another will when it is gone
    std::vector<int64_t> marches;  // that stay here
    BOUND_RECORD(MapNode)

    static MapNode Make(int type, int cid, int level, int64_t stock = 0);  // as wide as the tables say
    MapRules::Square Footprint() const { return MapRules::Footprint(tile.x, tile.y, width); }
    bool IsSameAs(const MapNode& other) const {
        return tile == other.tile && type == other.type && cid == other.cid && owner == other.owner;
    }
};

// Nodes that are there from the beginning, at places that the tables name.
struct Landmarks : Registry<Landmarks, std::vector<MapNode>()> {
    using Registry::Registry;
};

// What stands where. Only what somebody has touched is stored; the rest follows from the Wilds and the Landmarks.
// Nodes are handed out as copies: change one and `Put` it back. Whoever looks at the place is told.
class Atlas {
public:
    explicit Atlas(World& world) : world_(world) {}

    std::optional<MapNode> At(MapTile tile);                     // whose own tile this is
    std::optional<MapNode> Now(const MapNode& before);           // nothing when it is gone
    std::vector<MapNode> In(const MapRules::Square& area);       // all that reach into it
    std::vector<MapNode> BuiltIn(const MapRules::Square& area);  // the same without the untouched wilds: cheap

    bool IsFree(const MapRules::Square& area, std::optional<MapTile> apartFrom = {});  // and fit to settle
    MapTile FreeNear(MapTile tile, int width);

    void Put(const MapNode& node, bool isCityMove = false);
    void Remove(const MapNode& node, bool isDefeated = false);
    MapNode CallUp(MapNode node, MapTile near);  // at a free place, for a while unless it knows its end

private:
    World& world_;
};

}  // namespace server

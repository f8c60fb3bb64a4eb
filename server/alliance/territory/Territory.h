#pragma once
#include "server/alliance/territory/Estate.h"

namespace Ovren::GDS {
class LeagueLand;
}

namespace server {

// The land of all alliances in one area of the map. It is computed from their buildings and never stored.
class Territory {
public:
    Territory(World& world, const MapRules::Square& area);

    int64_t OwnerOf(MapTile tile) const;  // returns the id of the alliance that holds the tile; 0 means none
    // Returns a bit for each side of the tile on which its alliance's land ends, in the order of
    // TerritoryRules::kSides. Returns 0 if no alliance holds the tile.
    int BoundaryOf(MapTile tile) const;
    std::vector<MapTile> Tiles() const;  // returns the tiles of the area that belong to any alliance

    // Returns the alliances that hold land under the node.
    static std::vector<int64_t> OwnersOf(World& world, const MapNode& node);
    // Runs `change`, which adds or removes a building that claims this area. Then shows the new borders to the players
    // who look there.
    static void Change(World& world, const MapRules::Square& area, const std::function<void()>& change);

private:
    struct Claim {
        MapRules::Square land;
        int64_t alliance;
    };
    MapRules::Square area_;
    // The land that each building claims, the oldest building first. A tile belongs to the first claim on it.
    std::vector<Claim> claims_;
};

// Registers a function that is called when tiles in this area may have got another owner.
using OnLandChanges = Registry<struct OnLandChangesList, void(World& world, const MapRules::Square& area)>;

// Returns the table row with the benefits that an alliance gets for the number of its buildings with land. Returns
// nothing if no row fits that number.
Ref<Ovren::GDS::LeagueLand> LandTierOf(World& world, int64_t alliance);
// Returns the alliance's share of what players gather on its land, in hundredths of a per cent.
int TaxRateOf(World& world, int64_t alliance);
Ref<Msg::AllianceMapBuilding> DescribeClaim(const Structure& building);

}  // namespace server

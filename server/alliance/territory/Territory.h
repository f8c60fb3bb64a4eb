#pragma once
#include "msg/world.h"
#include "server/alliance/territory/Estate.h"

namespace Ovren::GDS {
class LeagueLand;
}

namespace server {

// Whose the tiles of one part of the map are at this moment. It follows from the buildings and is never stored.
class Territory {
public:
    Territory(World& world, const MapRules::Square& area);

    int64_t OwnerOf(MapTile tile) const;  // an alliance; 0: nobody
    int BoundaryOf(MapTile tile) const;   // by TerritoryRules::kSides
    std::vector<MapTile> Tiles() const;   // of its area, that somebody holds

    static std::vector<int64_t> OwnersOf(World& world, const MapNode& node);  // of the land under it
    // Makes a change of the buildings that claim this area, and tells those who look there what has come of it.
    static void Change(World& world, const MapRules::Square& area, const std::function<void()>& change);

private:
    struct Claim {
        MapRules::Square land;
        int64_t alliance;
    };
    MapRules::Square area_;
    std::vector<Claim> claims_;  // the oldest first
};

// Tiles in this area may have changed hands.
struct OnLandChanges : Registry<OnLandChanges, void(World& world, const MapRules::Square& area)> {
    using Registry::Registry;
};

Ref<Ovren::GDS::LeagueLand> LandTierOf(World& world, int64_t alliance);  // what so much land brings
int TaxRateOf(World& world, int64_t alliance);                           // in hundredths of a per cent
Ref<Msg::AllianceMapBuilding> DescribeClaim(const Structure& building);

}  // namespace server

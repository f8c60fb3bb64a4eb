// The bots' alliances begin with buildings: each has a fortress near its leader, and the strongest also have beacons,
// which claim more land.
#include "rules/TerritoryRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Territory.h"
#include "server/world/map/Homes.h"

namespace server {

namespace {

using TerritoryRules::kBeacon, TerritoryRules::kHeadquarters;

// In tiles: a fortress keeps kRoomForPlayers from players' cities and kRoomBetweenLands from other alliances' land. The
// search for its place goes outwards in steps of kStrideOfSearch, at most kLongestSearch steps.
constexpr int kRoomForPlayers = 20, kRoomBetweenLands = 10, kStrideOfSearch = 5, kLongestSearch = 12;

bool IsLonely(World& world, MapTile tile) {
    const auto isPlayers = [&](const MapNode& node) {
        return node.type == MapRules::City && !IsNeighbour(world, node.owner);
    };
    return Territory(world, tile.Around(kRoomBetweenLands)).Tiles().empty() &&
           std::ranges::none_of(Atlas(world).BuiltIn(tile.Around(kRoomForPlayers)), isPlayers);
}

std::optional<MapTile> FindSeat(World& world, MapTile home) {
    static constexpr TerritoryRules::Side kWays[] = {{1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 0}};
    for (int strides = 1; strides <= kLongestSearch; ++strides)
        for (const auto [dx, dy] : kWays)
            if (const MapTile tile{home.x + dx * strides * kStrideOfSearch, home.y + dy * strides * kStrideOfSearch};
                IsLonely(world, tile))
                return Atlas(world).FreeNear(tile, Estate::NodeOf(kHeadquarters, tile).width);
    return std::nullopt;
}

}  // namespace

void SettleLands(World& world, const std::vector<int64_t>& alliances) {
    // Places of the beacons, in tiles from the fortress.
    static constexpr TerritoryRules::Side kOutposts[] = {{5, 2}, {-3, -5}, {-5, 4}};
    for (size_t place = 0; place < alliances.size(); ++place) {
        const Alliance alliance(world, alliances[place]);
        const auto seat = FindSeat(world, HomeOf(world, alliance.Leader()));
        if (!seat) continue;
        Estate estate(world, alliance.Id());
        estate.Raise(kHeadquarters, *seat, alliance.Leader());
        for (size_t beacon = place / 3; beacon < std::size(kOutposts); ++beacon) {
            const MapTile wanted{seat->x + kOutposts[beacon].dx, seat->y + kOutposts[beacon].dy};
            estate.Raise(kBeacon, Atlas(world).FreeNear(wanted, 1), alliance.Get().members.at(beacon / 2));
        }
    }
}

}  // namespace server

#pragma once

namespace Ovren::GDS {
class LeagueBuilding;
}

// Rules for the land of alliances. Client and server share them.
namespace TerritoryRules {

inline constexpr int kHeadquarters = 101, kBeacon = 106;  // ids in the table LeagueBuilding
enum BuildType { kUniqueBuildings = 1, kBeacons = 2 };

// Packs a tile into one number, for messages about buildings on the map.
constexpr int32_t Pack(int x, int y) { return static_cast<int32_t>(static_cast<uint32_t>(x) << 16 | y); }
constexpr int PackedX(int32_t point) { return static_cast<int>(static_cast<uint32_t>(point) >> 16); }
constexpr int PackedY(int32_t point) { return point & 0xFFFF; }

// The directions to a tile's neighbours. Their order is that of the bits by which the server describes borders.
struct Side {
    int dx, dy;
};
inline constexpr Side kSides[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};

int MostBeacons(int effect);  // largest number of beacons; `effect`: the builder's value of the effect BeaconLimit
// Returns the number of tiles that the building claims in each direction; 0 if the table lacks the building.
int RangeOf(int building);
// Returns whether the land that a beacon at this tile would claim touches the land of its alliance. Touching at a
// corner is not enough.
bool BeaconJoins(int x, int y, const std::function<bool(int x, int y)>& isOwnLand);
// Returns the largest durability of an alliance's building: `plain`, which is the building's own value, plus the
// effects of the alliance's technologies. `levelOf` returns the level of a technology.
int MaxDurability(int plain, int mapSize, const std::function<int(int tech)>& levelOf);
// Returns a building's durability after `seconds`. The building burns during the first `burning` seconds and recovers
// during the others, up to `most`. A fire alone never destroys it.
int DurabilityAfter(int64_t seconds, int64_t burning, int durability, int most, const Ovren::GDS::LeagueBuilding& row);

}  // namespace TerritoryRules

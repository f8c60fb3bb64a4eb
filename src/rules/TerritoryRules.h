#pragma once

namespace Ovren::GDS {
class LeagueBuilding;
}

// The land of alliances, as game and server both speak of it.
namespace TerritoryRules {

inline constexpr int kHeadquarters = 101, kBeacon = 106;  // rows of LeagueBuilding
enum BuildType { kUniqueBuildings = 1, kBeacons = 2 };

// A tile as one number, in the messages about what stands where.
constexpr int32_t Pack(int x, int y) { return static_cast<int32_t>(static_cast<uint32_t>(x) << 16 | y); }
constexpr int PackedX(int32_t point) { return static_cast<int>(static_cast<uint32_t>(point) >> 16); }
constexpr int PackedY(int32_t point) { return point & 0xFFFF; }

// The ways to a tile's neighbours, by the bits in which the server tells where a border runs.
struct Side {
    int dx, dy;
};
inline constexpr Side kSides[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};

int MostBeacons(int effect);  // that a member may see put up
int RangeOf(int building);    // how far around itself it claims land; 0 when the table lacks it
// Whether the land of a beacon at this tile would join that of its alliance. A corner is not enough.
bool BeaconJoins(int x, int y, const std::function<bool(int x, int y)>& isOwnLand);
// With the technologies of its alliance, whose levels `levelOf` tells.
int MaxDurability(int plain, int mapSize, const std::function<int(int tech)>& levelOf);
// What a building has after so many seconds, during the first of which it burns. A fire alone brings nothing down.
int DurabilityAfter(int64_t seconds, int64_t burning, int durability, int most, const Ovren::GDS::LeagueBuilding& row);

}  // namespace TerritoryRules

/*
 * Numbers the kinds of buildings and recognises two groups of them by their range of numbers.
 */
#pragma once
#include <cstdint>

// The kinds of buildings, as the tables number them.
namespace BuildType {
// Unscoped, so that the values convert to int and can be compared directly with numbers from the
// tables; the namespace still requires the prefix.
enum : int32_t {
    None = 0,
    Ship = 1,
    Bridge = 2,  // the city's wall
    DefensiveTower = 3,
    Library = 4,
    Radar = 5,
    Monastery = 6,
    Cabin = 7,
    Prayer = 8,
    OnlineReward = 9,
    WarShip = 10,
    Hospital = 11,
    Assault = 12,
    WiseMan = 13,
    Shooting = 14,
    Mechanical = 15,
    Auxiliary = 16,
    Warehouse = 17,
    Medical = 18,
    Prepare = 19,
    Refined = 20,
    MineralFactory = 21,
    FineGoldFactory = 22,
    PowerPlant = 23,
    EventSquare = 24,
    WarRoom = 25,
    Assembly = 26,
    AdventurerBase = 27,
    Bunker = 28,
};

// True for 12 to 16. Both range tests rely on the order of the numbers: a kind inserted between
// the bounds would belong to the group.
constexpr bool IsBarracks(int type) { return type >= Assault && type <= Auxiliary; }
constexpr bool IsMine(int type) { return type >= Refined && type <= PowerPlant; }
}  // namespace BuildType

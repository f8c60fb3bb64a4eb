#pragma once
#include <cstdint>

// What reports of fights and scouts mean, for the server that writes them and the game that shows them.

inline constexpr int kNpcOwner = 1;  // the type of an owner whom nobody plays

// The level from which on scouts make something out.
namespace ScoutInsight {
enum Id : int32_t {
    Totals = 1,
    KindsOfTroops = 3,
    CountsOfTroops = 6,
    Heroes = 8,
    Guards = 10,  // that others have troops there
    Titan = 11,
    Durability = 13,
    CountOfGuards = 15,
    SumOfEffects = 19,
    EachGuard = 21,
    EachEffect = 27,
};
}

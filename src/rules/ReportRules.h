#pragma once
#include <cstdint>

// Rules for reports of fights and scouts, which the server writes and the client shows.

inline constexpr int kNpcOwner = 1;  // owner type of troops that belong to no player

// The lowest level at which scouts recognise something.
namespace ScoutInsight {
enum Id : int32_t {
    Totals = 1,
    KindsOfTroops = 3,
    CountsOfTroops = 6,
    Heroes = 8,
    Guards = 10,  // whether other players' troops are there
    Titan = 11,
    Durability = 13,
    CountOfGuards = 15,
    SumOfEffects = 19,
    EachGuard = 21,
    EachEffect = 27,
};
}

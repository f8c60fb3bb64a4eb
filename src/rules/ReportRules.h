#pragma once

// Rules for reports of fights and scouts, which the server writes and the client shows.

inline constexpr int kNpcOwner = 1;  // owner type of troops that belong to no player

// The spy levels from which a scout's report contains each kind of data. The spy level grows with the player's radar.
namespace ScoutInsight {
enum Id : int32_t {
    Totals = 1,
    KindsOfTroops = 3,
    CountsOfTroops = 6,
    Heroes = 8,
    Guards = 10,  // whether troops of other players guard the target
    Titan = 11,
    Durability = 13,
    CountOfGuards = 15,
    SumOfEffects = 19,
    EachGuard = 21,
    EachEffect = 27,
};
}

#pragma once

// The buttons of the map's menu, as ids in the table MapButton. The hundreds of an id give the button's target, from 1:
// an empty tile, a march, a city, a deposit or monster, an alliance's building, a castle, a state's capital, the line
// of a march. Only GatherForAlliance breaks this rule: it belongs to great deposits.
namespace MapButtonId {
enum Id : int32_t {
    MoveHere = 101,
    PlaceBeacon = 103,
    Territory = 104,

    TroopInfo = 201,
    SpeedUp = 202,
    Recall = 203,
    Disband = 204,

    PlayerInfo = 301,
    Rally = 302,
    Scout = 303,
    Attack = 304,
    Buffs = 305,
    EnterCity = 306,
    Reinforce = 307,
    Transport = 308,

    GatherForAlliance = 394,
    Details = 401,
    GatherFree = 403,
    Gather = 404,

    BuildingInfo = 501,
    BuildingGarrison = 502,

    CastleOffices = 603,
    CastleInfo = 604,
    CastleAttack = 605,
    CastleTake = 606,
    CastleReinforce = 607,
    CastleGarrison = 608,
    CastleScout = 609,
    CastleRights = 610,
    CastleRally = 611,

    StateInfo = 705,
    StateAttack = 706,
    StateTake = 707,
    StateReinforce = 708,
    StateGarrison = 709,
    StateScout = 710,
    StateRally = 711,
    StateApply = 712,

    LineStart = 801,
    LineMarch = 802,
    LineEnd = 803,
};
}

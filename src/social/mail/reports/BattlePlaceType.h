/*
 * Gives reports their own names for types of map nodes; the values come from MapRules, except for
 * the obstacle, which is -1.
 */
#pragma once
#include "rules/MapRules.h"

// The types of map nodes that reports distinguish.
enum BattlePlaceType : int32_t {
    MapTypeObstacle = -1,
    MapTypeMonster = MapRules::Monster,
    MapTypeNormalResource = MapRules::Deposit,
    MapTypeSuperResource = MapRules::SuperDeposit,
    MapTypeProvinceCity = MapRules::Capital,
    MapTypeKingCity = MapRules::KingsCity,
    MapTypeMainCity = MapRules::City,
    MapTypeTroops = MapRules::Barrack,
    MapTypeBlank = MapRules::Empty,
};

#pragma once
#include <cstdint>

// The types of nodes that reports tell apart.
enum BattlePlaceType : int32_t {
    MapTypeObstacle = -1,
    MapTypeMonster = 1,
    MapTypeNormalResource = 2,
    MapTypeSuperResource = 3,
    MapTypeProvinceCity = 7,
    MapTypeKingCity = 8,
    MapTypeMainCity = 9,
    MapTypeTroops = 18,  // barracks
    MapTypeBlank = 99,
};

#pragma once
#include <cstdint>

// What items can raise of the player himself, by rows of ItemQuickUse; and what his VIP level allows, by its effect.
enum class ResourceType : int32_t {
    AddPlayerAction = 11,  // strength for marches
    AddOLStrength = 13,    // strength for missions
    AddPlayerExp = 16,
    LimitBuyCount = 4802,  // so many more attempts at a mission can be bought in a day
};

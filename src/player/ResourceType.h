#pragma once
#include <cstdint>

// What items can raise of the player himself, by rows of ItemQuickUse.
enum class ResourceType : int32_t {
    AddPlayerAction = 11,  // strength for marches
    AddOLStrength = 13,    // strength for missions
    AddPlayerExp = 16,
};

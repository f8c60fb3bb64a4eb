#pragma once
#include <cstdint>

#include "rules/QuickUseId.h"

// What items can raise of the player himself, by rows of ItemQuickUse.
enum class ResourceType : int32_t {
    AddPlayerAction = QuickUseId::Stamina,       // strength for marches
    AddOLStrength = QuickUseId::MissionStamina,  // strength for missions
    AddPlayerExp = QuickUseId::PlayerExp,
};

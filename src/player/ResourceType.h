#pragma once
#include <cstdint>

#include "rules/QuickUseId.h"

// Values of the player that items can raise, by rows of ItemQuickUse.
enum class ResourceType : int32_t {
    AddPlayerAction = QuickUseId::Stamina,       // stamina for marches
    AddOLStrength = QuickUseId::MissionStamina,  // stamina for missions
    AddPlayerExp = QuickUseId::PlayerExp,
};

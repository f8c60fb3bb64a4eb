#pragma once
#include "rules/QuickUseId.h"

// Values of the player that items can raise. Each number is the id in the table ItemQuickUse that lists these items.
enum class ResourceType : int32_t {
    AddPlayerAction = QuickUseId::Stamina,       // stamina for marches
    AddOLStrength = QuickUseId::MissionStamina,  // stamina for missions
    AddPlayerExp = QuickUseId::PlayerExp,
};

#pragma once
#include "server/host/World.h"

namespace server {

// Adds experience. Each new level gives the player its rewards.
void GainExperience(Player& player, int amount);

}  // namespace server

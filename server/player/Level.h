#pragma once
#include "server/host/World.h"

namespace server {

// Gives the player experience. Each level that the player reaches brings rewards.
void GainExperience(Player& player, int amount);

}  // namespace server

#pragma once
#include "server/host/World.h"

namespace server {

// The player learns something. With each new level he gets its rewards.
void GainExperience(Player& player, int amount);

}  // namespace server

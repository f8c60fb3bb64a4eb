#pragma once
#include "server/host/World.h"

namespace server {

// Unlocks the portraits that the player has earned. Call it after anything that brings some, such as a new hero.
void UnlockPortraits(Player& player);

}  // namespace server

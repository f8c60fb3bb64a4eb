#pragma once
#include "server/host/World.h"

namespace server {

// The player may use more portraits as he gets on. To be called after anything that brings some, such as a new hero.
void UnlockPortraits(Player& player);

}  // namespace server

#pragma once
#include "server/host/Handler.h"

namespace server {

// Returns whether the player can collect the gift for a new player's second day.
bool IsSecondDayGiftReady(Player& player);

}  // namespace server

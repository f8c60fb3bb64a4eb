#pragma once
#include "server/host/Handler.h"

namespace server {

// Call it after progress in the campaign. It applies the effects of all exploration places that the player has reached,
// and fills free slots with exploration tasks.
void OpenExplorations(Player& player);

}  // namespace server

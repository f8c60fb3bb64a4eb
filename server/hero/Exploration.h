#pragma once
#include "server/host/Handler.h"

namespace server {

// Applies the effects of all exploration places that the player has reached in the campaign, and fills free slots with
// exploration tasks. Call it after progress in the campaign.
void OpenExplorations(Player& player);

}  // namespace server

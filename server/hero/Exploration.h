#pragma once
#include "server/host/Handler.h"

namespace server {

// The campaign has places that the player's heroes can explore for rewards. Gives the player the bonuses of all such
// places that are open, and fills the free slots with exploration tasks. Call it after progress in the campaign.
void OpenExplorations(Player& player);

}  // namespace server

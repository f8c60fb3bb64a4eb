#pragma once
#include "server/host/Handler.h"

namespace server {

// Returns the rampart, the wall of the player's city. Its defence points and its fire are up to date.
Msg::BridgeInfo& Wall(Player& player);
// Sets the rampart on fire. Call it after the city has lost a fight. If the rampart is burning already, the fire lasts
// longer.
void SetOnFire(Player& player);

// Registers a function that is called when the rampart has caught fire, and when the player has put the fire out.
using OnFireChanges = Moment<struct OnFireChangesList>;

}  // namespace server

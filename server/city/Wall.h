#pragma once
#include "msg/building.h"
#include "server/host/Handler.h"

namespace server {

Msg::BridgeInfo& Wall(Player& player);  // returns the player's wall, with its points and its fire up to date
// Sets the wall on fire; call it after the city has lost a fight. If the wall is burning already, the fire lasts
// longer.
void SetOnFire(Player& player);

// Registers a function that is called when the wall has caught fire, and when the player has put the fire out.
struct OnFireChanges : Moment<OnFireChanges> {
    using Moment::Moment;
};

}  // namespace server

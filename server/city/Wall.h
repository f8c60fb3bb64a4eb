#pragma once
#include "msg/building.h"
#include "server/host/Handler.h"

namespace server {

Msg::BridgeInfo& Wall(Player& player);  // returns the wall in its present state
void SetOnFire(Player& player);  // call it after a lost fight; if the wall is burning already, the fire lasts longer

// Runs when the wall has caught fire, and when the fire has been put out.
struct OnFireChanges : Moment<OnFireChanges> {
    using Moment::Moment;
};

}  // namespace server

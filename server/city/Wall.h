#pragma once
#include "msg/building.h"
#include "server/host/Handler.h"

namespace server {

Msg::BridgeInfo& Wall(Player& player);  // brought up to the present
void SetOnFire(Player& player);         // after a lost fight; one that burns already burns longer

// It has caught fire, or the fire has been put out.
struct OnFireChanges : Moment<OnFireChanges> {
    using Moment::Moment;
};

}  // namespace server

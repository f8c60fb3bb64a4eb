#pragma once
#include "server/host/Handler.h"

namespace server {

// Adds a tax to an alliance's depot, from a player who has gathered resources on the alliance's land.
void PayTax(Player& payer, int64_t alliance, int resourceType, int64_t amount);

}  // namespace server

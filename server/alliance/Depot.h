#pragma once
#include "server/host/Handler.h"

namespace server {

// Adds a tax on gathered resources to an alliance's depot, and lists `payer` as the player who has paid it. Doesn't
// subtract it from what the player has gathered: that is up to the caller.
void PayTax(Player& payer, int64_t alliance, int resourceType, int64_t amount);

}  // namespace server

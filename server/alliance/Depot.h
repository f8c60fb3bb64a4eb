#pragma once
#include "server/host/Handler.h"

namespace server {

// Adds a tax to an alliance's depot, and lists `payer` as the player who has paid it. The caller has already taken it
// from the gathered resources.
void PayTax(Player& payer, int64_t alliance, int resourceType, int64_t amount);

}  // namespace server

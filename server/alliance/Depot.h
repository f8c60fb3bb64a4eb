#pragma once
#include "server/host/Handler.h"

namespace server {

// Puts tax into an alliance's depot. The player has gathered it on the alliance's land.
void PayTax(Player& payer, int64_t alliance, int resourceType, int64_t amount);

}  // namespace server

#pragma once
#include "server/host/Handler.h"

namespace server {

// Somebody has gathered on an alliance's land, and this much of it goes into that alliance's depot.
void PayTax(Player& payer, int64_t alliance, int resourceType, int64_t amount);

}  // namespace server

#pragma once
#include "server/host/Handler.h"

namespace server {

inline constexpr int kTaxInMoney = -1;  // beside the types of resources

// Somebody has gathered on an alliance's land, and this much of it goes into that alliance's depot.
void PayTax(Player& payer, int64_t alliance, int resourceType, int64_t amount);

}  // namespace server

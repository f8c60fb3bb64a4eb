#pragma once
#include "gds/RechargeGift.h"
#include "server/host/Handler.h"

namespace server {

// Registers a function that is called for every purchase with real money, to give what some offers bring beside
// diamonds and items. It may refuse the purchase:
//     static const OnPurchase pass([](Player& player, const Ovren::GDS::RechargeGift& offer) { … });
using OnPurchase = Registry<struct OnPurchaseList, void(Player& player, const Ovren::GDS::RechargeGift& offer)>;

bool IsSubscriber(Player& player);

}  // namespace server

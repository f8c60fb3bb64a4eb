#pragma once
#include "gds/RechargeGift.h"
#include "server/host/Handler.h"

namespace server {

// Adds what an offer brings beside its diamonds and items. Each function is called for every purchase, and may refuse
// it:
//     static const OnPurchase pass([](Player& player, const Ovren::GDS::RechargeGift& offer) { … });
struct OnPurchase : Registry<OnPurchase, void(Player& player, const Ovren::GDS::RechargeGift& offer)> {
    using Registry::Registry;
};

bool IsSubscriber(Player& player);

}  // namespace server

#pragma once
#include "core/OvrenUtils.h"

// A purchase for diamonds. `price` is a function, because the price may change while a window is open. The player pays
// the price that was shown, or is asked again.
struct Purchase {
    Delegate<int()> price;  // as of now. 0: it is free; below 0: there is nothing left to buy
    OvrenUtils::Action buy, cancelled;
    OvrenUtils::PurchaseTexts texts;
    bool isAsked = true;  // false: a tap on the price is an answer already

    // `shown` is what the tapped button says; 0 when it names no price. Without enough diamonds the player is led to
    // the shop.
    void Offer(int shown) const;
};

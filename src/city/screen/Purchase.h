#pragma once
#include "core/OvrenUtils.h"

// A purchase for diamonds. `price` is a function, because the price may change while a window is open. The player pays
// the price that was shown, or is asked again.
struct Purchase {
    Delegate<int()> price;  // returns the present price; 0: free; below 0: there is nothing left to buy
    OvrenUtils::Action buy, cancelled;
    OvrenUtils::PurchaseTexts texts;
    bool isAsked = true;  // false: no confirmation is needed, because the tapped button has named the price

    // Buys at once, or asks the player first. `shown` is the price on the tapped button; 0 if it names none. Without
    // enough diamonds, the player is led to the shop.
    void Offer(int shown) const;
};

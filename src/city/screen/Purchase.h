#pragma once
#include "core/OvrenUtils.h"

// Something that costs diamonds. Its price is a question to the game, for it may change while a window is open: the
// player pays what he has read, or is asked anew.
struct Purchase {
    Delegate<int()> price;  // as of now. 0: it is free; below 0: there is nothing left to buy
    OvrenUtils::Action buy, cancelled;
    OvrenUtils::PurchaseTexts texts;
    bool isAsked = true;  // false: a tap on the price is an answer already

    // `shown` is what the tapped button says; 0 when it names no price. Without enough diamonds the player is led to
    // the shop.
    void Offer(int shown) const;
};

#pragma once
#include "core/OvrenUtils.h"

// A purchase for diamonds. `price` is a function, because the price may change while a window is open. The player pays
// the price that was shown, or is asked again.
struct Purchase {
    Delegate<int()> price;  // returns the present price; 0: free; below 0: there is nothing left to buy
    OvrenUtils::Action buy, cancelled;
    OvrenUtils::PurchaseTexts texts;
    bool isAsked = true;  // false: no confirmation is needed, because the tapped button has named the price

    // To be called when the price on a button changes from `read` to `now`. Returns the price that counts as read from
    // then on: a fall and a small rise do, because soldiers eat all the time and missing energy then costs more. After
    // a larger rise the player is asked.
    static int NoteNewPrice(int read, int now);

    // Buys at once, or asks the player first. `shown` is the price on the tapped button; 0 if it names none. Without
    // enough diamonds, the player is led to the shop.
    void Offer(int shown) const;
};

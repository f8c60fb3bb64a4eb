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
    int GetPrice() const;  // the present price; -1 if nothing is left to buy or the selling window has closed
};

// Decides which price counts as read while a button or question shows a changing price. Soldiers eat all the time, and
// missing energy then costs more. So a rise by up to 1 % in all needs no question, but many small ones don't add up.
class ReadPrice {
public:
    // To be called when the price has changed to `now`. `read` is the price that has counted as read until now. Returns
    // the price that counts from then on.
    int Follow(int read, int now);

private:
    int last_ = 0;    // result of the last call; another `read` belongs to a new offer
    int lowest_ = 0;  // lowest price of this offer
};

#pragma once
#include <string>

#include "engine/Engine.h"

// Sells offers, the rows of RechargeGift, for real money. Every buy button goes through it; the server delivers.
//
//     price->SetText(Store::Current().PriceOf(offer));
//     Store::Current().Buy({.offer = offer}, {this, &OfferCell::OnBought});
class Store {
public:
    struct Order {
        int offer = 0;
        int serverOffer = 0;   // what the operator has put together, and sells at the price of that row
        bool isTrial = false;  // of a subscription: it costs nothing this time
    };

    static Store& Current();
    virtual ~Store() = default;

    virtual std::string PriceOf(int offer) const = 0;
    // `completed` runs once the goods are there, and not when the player or the server says no.
    virtual void Buy(Order order, Delegate<void()> completed = {}) = 0;
    virtual void SendOpenOrders() = 0;       // those of this player that the server has not answered yet
    virtual void ManageSubscriptions() = 0;  // the store's own page, in the browser
};

// The store of a computer: it asks once, takes no money, and has the local server deliver. An order stays on the device
// until the server has answered it, whatever ends the connection or the game.
class LocalStore : public Store, public Module {
public:
    std::string PriceOf(int offer) const override;
    void Buy(Order order, Delegate<void()> completed) override;
    void SendOpenOrders() override;
    void ManageSubscriptions() override;

private:
    void Send(uint64_t number, int offer, Delegate<void()> completed);
};

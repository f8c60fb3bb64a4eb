#pragma once
#include "engine/Engine.h"

// Sells offers, the rows of RechargeGift, for real money. All buy buttons use it; the server delivers the goods.
//
//     price->SetText(Store::Current().PriceOf(offer));
//     Store::Current().Buy({.offer = offer}, {this, &OfferCell::OnBought});
class Store {
public:
    struct Order {
        int offer = 0;
        // Id of an offer that the server's operator has added, sold at the price of `offer`; 0: none.
        int serverOffer = 0;
        bool isTrial = false;  // whether the order is for the free trial of a subscription
        std::string note;      // text below the question whether to buy; may be empty
    };

    static Store& Current();
    virtual ~Store() = default;

    virtual std::string PriceOf(int offer) const = 0;
    // `completed` is called once the goods have arrived, but not if the player or the server refuses.
    virtual void Buy(Order order, Delegate<void()> completed = {}) = 0;
    virtual void SendOpenOrders() = 0;       // sends this player's orders that the server has not answered yet
    virtual void ManageSubscriptions() = 0;  // opens the store's page of subscriptions in the browser
};

// The store of a computer: it asks for confirmation, takes no money, and lets the local server deliver. An order is
// stored on the device until the server has answered it, even if the connection or the game ends before.
class LocalStore : public Store, public Module {
public:
    std::string PriceOf(int offer) const override;
    void Buy(Order order, Delegate<void()> completed) override;
    void SendOpenOrders() override;
    void ManageSubscriptions() override;

private:
    void Send(uint64_t number, int offer, Delegate<void()> completed);
};

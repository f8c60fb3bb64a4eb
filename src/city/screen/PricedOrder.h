#pragma once
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "net/ModelManager.h"

// An order that costs resources and time, or can be done at once for diamonds: an upgrade, research, new soldiers or a
// healing.
struct PricedOrder {
    std::vector<UpgradeCost> costs;
    int seconds = 0;
    bool hasFreeTime = true;  // whether the last minutes of the job are free

    // Price in diamonds of the missing resources and, with `isInstant`, of the time.
    int GetMoney(bool isInstant) const;
    // Returns the text of the button for finishing at once: it says whether the price includes missing resources.
    std::string GetFinishText() const;
    // Offers this order for diamonds, as `purchase` says. If items in the bag can cover missing resources, offers to
    // use them first, so that diamonds pay only for the rest. If the player has too few diamonds for the rest of an
    // order without a price on its button, shows other ways to the resources. `shown` is that price; 0 if there is
    // none.
    void Offer(const Purchase& purchase, int shown) const;

    // Returns how much of this cost's resource the player has, with the items in the bag that would be used for it.
    static int64_t GetWithinReach(const UpgradeCost& cost);

    // Updates the costs in a window, and the price on its button for finishing at once, when the player's resources
    // change. `isOffering` returns whether the window offers an order now. `show` updates the window, and sets its
    // field `shown` to the price. The field then gets the price that counts as read.
    template <class Window>
    static void KeepShown(Window* window, bool (Window::*isOffering)() const, int Window::* shown,
                          void (Window::*show)()) {
        const auto follow = [=, price = std::make_shared<ReadPrice>()] {
            if (!(window->*isOffering)()) return;
            const int read = window->*shown;
            (window->*show)();
            window->*shown = price->Follow(read, window->*shown);
        };
        Model<ResourceModel>()->RegisterDataNotify({window, follow});
    }
};

#pragma once
#include "city/buildings/BuildingUpgradeRssCell.h"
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

    // Keeps the price on a window's button for finishing at once up to date, but only lowers it. If the order has
    // become dearer, the player is asked after tapping the button. `offered` returns the window's current order, if
    // any. `shown` is the window's field with the price on the button, and `show` updates this price.
    template <class Window>
    static void KeepShown(Window* window, std::optional<PricedOrder> (Window::*offered)() const, int Window::*shown,
                          void (Window::*show)()) {
        const auto lower = [=] {
            const auto order = (window->*offered)();
            if (order && order->GetMoney(/*isInstant=*/true) < window->*shown) (window->*show)();
        };
        Model<ResourceModel>()->RegisterDataNotify({window, lower});
    }
};

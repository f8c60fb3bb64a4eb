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

    int GetMoney(bool isInstant) const;  // price in diamonds, including that of missing resources

    // Lowers the price on a window's button as soon as the player's resources make the order cheaper. If the order has
    // become dearer, the button keeps its price, and the player is asked after tapping it. `offered` returns the
    // window's current order, if any. `shown` is the price on the button that finishes at once.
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

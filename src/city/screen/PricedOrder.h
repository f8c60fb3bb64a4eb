#pragma once
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/screen/ResourceModel.h"
#include "net/ModelManager.h"

// Work that is paid for with resources and takes its time, or is done at once for diamonds: the next level of a
// building or a technology, new soldiers, the healing of the wounded.
struct PricedOrder {
    std::vector<UpgradeCost> costs;
    int seconds = 0;
    bool hasFreeTime = true;  // its last minutes cost nothing

    int GetMoney(bool isInstant) const;  // diamonds, also for the resources that are missing

    // What has become cheaper shows at once. What has become dearer is asked about at the tap. `offered` is the order
    // of the window as of now, if it has one; `shown` the price on the button that has it done at once.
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

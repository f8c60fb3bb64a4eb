#include "city/screen/PricedOrder.h"

#include "city/bag/BagModel.h"
#include "city/buildings/ConfigModel.h"
#include "city/screen/QuickUseWindow.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

// Items in the bag that can replace missing resources.
struct Supplies {
    std::vector<UpgradeCost> costs;        // the costs that they cover
    std::vector<Msg::QuickUseItems> uses;  // the requests that use them, one for each cost
    std::string text;                      // a line for each resource that they give
};

BagModel::Items FindItemsFor(const UpgradeCost& cost) {
    return QuickUseWindow::FindBest(ResourceModel::TransforQuickUseIdForResource(cost.resType),
                                    cost.needResCount - cost.GetHeld());
}

Supplies FindInBag(const std::vector<UpgradeCost>& costs) {
    Supplies found;
    for (const UpgradeCost& cost : costs) {
        if (cost.IsItem() || cost.IsEnough()) continue;
        const int64_t missing = cost.needResCount - cost.GetHeld();
        Msg::QuickUseItems use{.quickUseId = ResourceModel::TransforQuickUseIdForResource(cost.resType)};
        const BagModel::Items items = FindItemsFor(cost);
        const int64_t gain = BagModel::AllTimeForItemUse(items);
        if (gain < missing) continue;
        for (const auto& item : items) use.items.Set(item->id, item->count);
        found.costs.push_back(cost);
        found.uses.push_back(std::move(use));
        found.text += "\n" + Word("UI.GainFromBag", {Word(fmt::format("Resource.R{}", cost.resType)),
                                                     OvrenUtils::GetSymbolForNumber(gain)});
    }
    return found;
}

// Sends the requests one after the other, so that a refusal leaves the other items in the bag. The screen is covered at
// once: another tap on the order's button would use items again.
void UseInTurn(std::vector<Msg::QuickUseItems> uses, const OvrenUtils::Action& done) {
    if (uses.empty()) return done();
    const auto next = std::move(uses.back());
    uses.pop_back();
    SendOrder(next, [uses, done] { UseInTurn(uses, done); }, /*refused=*/{}, /*isBlockNow=*/true);
}

// Opens the window with all ways to the first missing resource that the bag doesn't cover. Returns false if none is
// missing.
bool ShowWays(const std::vector<UpgradeCost>& costs, const std::vector<UpgradeCost>& covered) {
    for (const UpgradeCost& cost : costs) {
        if (cost.IsItem() || cost.IsEnough() || std::ranges::count(covered, cost.resType, &UpgradeCost::resType) > 0)
            continue;
        UIManager::OpenMenuUI(UIName::UI_QuickUseResource, {cost.resType, cost.needResCount});
        return true;
    }
    return false;
}

}  // namespace

int PricedOrder::GetMoney(bool isInstant) const {
    return UpgradeCost::PriceOfRest(costs) + (isInstant ? ConfigModel::TransformMoneyForTime(seconds, hasFreeTime) : 0);
}

std::string PricedOrder::GetFinishText() const {
    return Word(UpgradeCost::PriceOfRest(costs) > 0 ? "Btn.BuyAndFinish" : "Btn.FinishNow");
}

int64_t PricedOrder::GetWithinReach(const UpgradeCost& cost) {
    const bool canBagHelp = !cost.IsItem() && !cost.IsEnough();
    return cost.GetHeld() + (canBagHelp ? BagModel::AllTimeForItemUse(FindItemsFor(cost)) : 0);
}

void PricedOrder::Offer(const Purchase& purchase, int shown) const {
    const Supplies supplies = FindInBag(costs);
    const int rest = purchase.GetPrice() - UpgradeCost::PriceOfRest(supplies.costs);
    const bool canPay = rest < 0 || Model<ResourceModel>()->IsEnoughMoney(rest);
    const bool isUnpaid = shown == 0 && !canPay;
    if (isUnpaid && ShowWays(costs, supplies.costs)) return;
    // The items stay in the bag if nothing is left to order, or if an order without a price on its button can't be
    // paid.
    if (supplies.uses.empty() || rest < 0 || isUnpaid) return purchase.Offer(shown);
    const auto useAll = [=, order = *this] {
        // The player's resources or the price may have changed while the question was open. Then the player is asked
        // again, with the new amounts.
        if (purchase.GetPrice() < 0 || FindInBag(order.costs).text != supplies.text)
            return order.Offer(purchase, shown);
        UseInTurn(supplies.uses, [=] {
            // If the player can't pay for the rest, the button shows its price now, and the order may be possible
            // without diamonds. If the resources arrive only after the answers, the player has to order again.
            if (canPay && std::ranges::all_of(supplies.costs, &UpgradeCost::IsEnough)) purchase.Offer(shown);
        });
    };
    const std::string price = rest > 0 ? "\n\n" + Word("Tips.PriceAfterBag", {rest}) : "";
    OvrenUtils::OpenSureToUseItemUi(
        {Word("Tips.UseFromBag") + "\n" + supplies.text + price, 0, Word("Btn.OneKeyUse"), Word("Title.UseFromBag")},
        useAll);
}

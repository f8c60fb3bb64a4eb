#include "rules/Prices.h"

#include "gds/ResourcesRatio.h"
#include "gds/ServerConfig.h"
#include "gds/TimeRatio.h"
#include "rules/ItemId.h"

namespace {

// A tier of a price list. `diamonds` is the price of a whole block.
struct Tier {
    // `block`: amount in one block, and the smallest amount for this tier; `end`: first amount that is too large for
    // the tier; -1 means that none is.
    int64_t block = 0, end = 0;
    float diamonds = 0;
};

template <class Manager, class Read>
int32_t Price(int64_t amount, const Read& read) {
    if (amount < 1) return 0;
    auto* tiers = Manager::Instance();
    const auto find = [&](int32_t id) {
        const auto row = tiers->GetDataByID(id);
        return row ? read(*row) : Tier();
    };
    int32_t holding = 0;
    for (const auto& [id, row] : tiers->GetAllDataDict()) {
        const Tier tier = read(*row);
        if (tier.block > amount || (tier.end != -1 && amount >= tier.end)) continue;
        holding = id;
        break;
    }
    if (holding < 1) return 0;

    // Takes as many whole blocks of the tier for this amount as fit, then blocks of the lower tiers.
    double price = 0;
    for (int32_t id = holding; id > 0 && amount > 0; --id) {
        const Tier tier = find(id);
        if (tier.block < 1) continue;
        price += tier.diamonds * static_cast<float>(amount / tier.block);
        amount %= tier.block;
    }
    // The remaining amount costs a whole block of the lowest tier, however small it is.
    if (amount > 0) price += find(1).diamonds;
    // If a whole block of the next higher tier is cheaper, the player pays only its price.
    if (const Tier above = find(holding + 1); above.block > 0) price = std::min<double>(price, above.diamonds);
    return static_cast<int32_t>(std::min<double>(std::ceil(price), INT32_MAX));
}

}  // namespace

int32_t PriceOfTime(int32_t seconds) {
    return Price<TimeRatioManager>(seconds, [](const Ovren::GDS::TimeRatio& row) {
        return Tier{row.GetTimeMin(), row.GetTimeMax(), row.GetDiamonds()};
    });
}

int32_t PriceOfResource(int64_t missing) {
    return Price<ResourcesRatioManager>(missing, [](const Ovren::GDS::ResourcesRatio& row) {
        return Tier{row.GetResourcesMin(), row.GetResourcesMax(), row.GetDiamonds()};
    });
}

int32_t FreeTime(int32_t effect) { return std::max(ServerConfigManager::Instance()->GetInitSpeedUp(), effect); }

int32_t PriceOfAttempt(int bought) {
    // The list contains the increase for each attempt, then the price of the first one.
    const auto& price = ServerConfigManager::Instance()->GetBuyApirit();
    return price.at(1) + bought * price.at(0);
}

int32_t PriceOfNewSupplies(int renewed) {
    const auto config = ServerConfigManager::Instance();
    return renewed < 1
               ? 0
               : config->GetAllianceTreasureRefreshSpend() + config->GetAllianceTreasureSpendIncrease() * (renewed - 1);
}

int32_t ItemOfPriceType(int32_t priceType) {
    constexpr int32_t items[] = {ItemId::Diamonds, ItemId::Metal, ItemId::Energy, ItemId::Adamantium, ItemId::Psychic};
    return priceType >= 0 && priceType < 5 ? items[priceType] : 0;
}

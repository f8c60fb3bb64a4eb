#include "tables/TimePrice.h"

#include "gds/TimeRatio.h"

using Ovren::GDS::TimeRatio;

static Ref<TimeRatio> FindTier(int32_t seconds) {
    for (const auto& [id, tier] : TimeRatioManager::Instance()->GetAllDataDict()) {
        const bool isOpen = tier->GetTimeMax() == -1;
        if (tier->GetTimeMin() <= seconds && (isOpen || seconds < tier->GetTimeMax())) return tier;
    }
    return nullptr;
}

int32_t PriceOfTime(int32_t seconds) {
    if (seconds < 1) return 0;
    const Ref<TimeRatio> holding = FindTier(seconds);
    if (!holding || holding->GetId() < 1) return 0;

    // As many whole blocks of the highest tier as fit, then of the next one down.
    auto* tiers = TimeRatioManager::Instance();
    double price = 0;
    for (int32_t id = holding->GetId(); id > 0 && seconds > 0; --id) {
        const auto tier = tiers->GetDataByID(id);
        if (!tier || tier->GetTimeMin() <= 0) continue;
        price += tier->GetDiamonds() * static_cast<float>(seconds / tier->GetTimeMin());
        seconds %= tier->GetTimeMin();
    }
    // A rest costs a block of the lowest tier, however short it is.
    if (const auto lowest = tiers->GetDataByID(1); lowest && seconds > 0) price += lowest->GetDiamonds();
    // No time costs more than a block of the tier above.
    if (const auto above = tiers->GetDataByID(holding->GetId() + 1))
        price = std::min<double>(price, above->GetDiamonds());
    return static_cast<int32_t>(std::ceil(price));
}

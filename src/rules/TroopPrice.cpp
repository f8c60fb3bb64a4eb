#include "rules/TroopPrice.h"

#include "gds/Army.h"
#include "gds/ServerConfig.h"
#include "rules/Shares.h"

namespace {

constexpr int kPowerInTables = 100;  // the tables give power in hundredths of the points that players see

int ToSeconds(int64_t seconds) { return static_cast<int>(std::clamp<int64_t>(seconds, 0, INT32_MAX)); }

}  // namespace

TroopPrice TroopPrice::OfTraining(const Ovren::GDS::Army& unit, int count) {
    TroopPrice price{unit.GetCostRSS(), ToSeconds(int64_t{unit.GetCostTime_S()} * count)};
    for (int64_t& cost : price.resources) cost *= count;
    return price;
}

TroopPrice TroopPrice::OfPromotion(const Ovren::GDS::Army& from, const Ovren::GDS::Army& to, int count) {
    TroopPrice price = OfTraining(to, count);
    const TroopPrice paid = OfTraining(from, count);
    for (size_t type = 0; type < std::min(price.resources.size(), paid.resources.size()); ++type)
        price.resources[type] = std::max<int64_t>(0, price.resources[type] - paid.resources[type]);
    price.seconds = std::max(0, price.seconds - paid.seconds);
    return price;
}

TroopPrice TroopPrice::OfHealing(const OrderedMap<int32_t, int32_t>& soldiers) {
    TroopPrice price;
    int64_t seconds = 0;
    for (const auto& [id, count] : soldiers) {
        const auto unit = ArmyManager::Instance()->GetDataByID(id);
        if (!unit) continue;
        const auto& costs = unit->GetCostRSS();
        price.resources.resize(std::max(price.resources.size(), costs.size()));
        for (size_t type = 0; type < costs.size(); ++type) price.resources[type] += costs[type] * count;
        seconds += int64_t{unit->GetCostTime_S()} * count;
    }
    const auto config = ServerConfigManager::Instance();
    const auto share = [](int64_t whole, int ratio) {
        return static_cast<int64_t>(std::ceil(static_cast<float>(ratio) / kWholeShare * static_cast<float>(whole)));
    };
    for (int64_t& cost : price.resources) cost = share(cost, config->GetHealResRatio());
    price.seconds = ToSeconds(share(seconds, config->GetHealTimeRatio()));
    return price;
}

int64_t TroopPower(const OrderedMap<int32_t, int32_t>& soldiers) {
    int64_t power = 0;
    for (const auto& [id, count] : soldiers)
        if (const auto unit = ArmyManager::Instance()->GetDataByID(id)) power += int64_t{unit->GetPower()} * count;
    return power / kPowerInTables;
}

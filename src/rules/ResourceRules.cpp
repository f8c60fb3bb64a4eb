#include "rules/ResourceRules.h"

#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "gds/Effect.h"
#include "rules/BuildType.h"
#include "rules/EffectPairs.h"
#include "rules/Shares.h"

namespace ResourceRules {

static constexpr int kBuildings[] = {0, BuildType::MineralFactory, BuildType::Refined, BuildType::FineGoldFactory,
                                     BuildType::PowerPlant};

int BuildingOf(int resourceType) { return kBuildings[resourceType]; }

int ResourceOf(int buildingType) {
    const auto found = std::find(std::begin(kBuildings) + 1, std::end(kBuildings), buildingType);
    return found == std::end(kBuildings) ? 0 : static_cast<int>(found - kBuildings);
}

int HourlyOutput(int own, int bonus) {
    const auto base = static_cast<float>(own);
    return static_cast<int>(std::ceil(static_cast<float>(bonus) / kWholeShare * base + base));
}

// Returns how much a mine can hold. In the mine's row of BuildingType, the last entry of EffectShow is the effect with
// the basic amount; the last one of AdditionShow is the effect with the player's bonus.
int Capacity(const Ovren::GDS::BuildingLevel& row, const std::function<int(int id)>& effect) {
    const auto type = BuildingTypeManager::Instance()->GetDataByID(row.GetType());
    if (!type || type->GetEffectShow().empty()) return 0;
    const int shown = type->GetEffectShow().back();
    const int addition = type->GetAdditionShow().empty() ? 0 : type->GetAdditionShow().back();
    const int base = EffectIn(row.GetEffect(), shown);
    const auto raises = addition > 0 ? EffectManager::Instance()->GetDataByID(addition) : nullptr;
    int bonus = raises && raises->GetEffectType() == 2 ? effect(addition) : 0;
    if (bonus != 0 && shown == addition) bonus -= base;
    return base + static_cast<int>(std::floor(static_cast<double>(bonus) / kWholeShare * base));
}

int64_t SafeAmount(int ofWarehouses, int bonus) { return int64_t{ofWarehouses} * (kWholeShare + bonus) / kWholeShare; }

}  // namespace ResourceRules

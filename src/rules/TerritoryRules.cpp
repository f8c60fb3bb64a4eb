#include "rules/TerritoryRules.h"

#include "gds/LeagueBuilding.h"
#include "gds/LeagueTech.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"

namespace TerritoryRules {

int MostBeacons(int effect) { return ServerConfigManager::Instance()->GetInitialFlagNum() + effect; }

int RangeOf(int building) {
    const auto row = LeagueBuildingManager::Instance()->GetDataByID(building);
    return row ? std::max(0, row->GetRange()) : 0;
}

bool BeaconJoins(int x, int y, const std::function<bool(int x, int y)>& isOwnLand) {
    // Indices of the corners, which don't count, in the square of 7 × 7 tiles that is checked for a range of 2. For
    // other ranges the same indices are left out, although these tiles aren't corners.
    static constexpr int kCorners[] = {0, 6, 42, 48};
    const int reach = RangeOf(kBeacon) + 1, side = 2 * reach + 1;
    for (int i = 0; i < side * side; ++i)
        if (std::ranges::count(kCorners, i) == 0 && isOwnLand(x + reach - i % side, y - reach + i / side)) return true;
    return false;
}

int MaxDurability(int plain, int mapSize, const std::function<int(int tech)>& levelOf) {
    int total = plain;
    for (const auto& [id, tech] : LeagueTechManager::Instance()->GetAllDataDict()) {
        if (tech->GetEffectId() != EffectId::CityWallAddition || tech->GetServerZoneID() != mapSize) continue;
        const int level = levelOf(id);
        if (level >= 1 && level <= std::ssize(tech->GetEffectValue())) total += tech->GetEffectValue()[level - 1];
    }
    return total;
}

int DurabilityAfter(int64_t seconds, int64_t burning, int durability, int most, const Ovren::GDS::LeagueBuilding& row) {
    static constexpr int kHour = 3600;
    burning = std::clamp<int64_t>(burning, 0, seconds);
    const int64_t burnt = burning * row.GetDurabilityReduce() / kHour;
    const int64_t grown = (seconds - burning) * row.GetDurabilityAdd() / kHour;
    return static_cast<int>(std::min<int64_t>(std::max<int64_t>(1, durability + burnt) + grown, most));
}

}  // namespace TerritoryRules

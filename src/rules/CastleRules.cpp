/*
 * Turns the parallel lists of a castle's row into pairs of id and count, and adds up such pairs to
 * a garrison's size and power.
 */
#include "rules/CastleRules.h"

#include "gds/Army.h"
#include "gds/CastleDefense.h"

namespace CastleRules {

static Counts SideBySide(const std::vector<int32_t>& ids, const std::vector<int32_t>& counts) {
    Counts pairs;
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) pairs.emplace_back(ids[i], counts[i]);
    return pairs;
}

Counts GarrisonOf(const Ovren::GDS::CastleDefense& castle) {
    return SideBySide(castle.GetDefenseSoldierId(), castle.GetDefenseSoldierNum());
}

Counts GiftsOf(const Ovren::GDS::CastleDefense& castle) { return SideBySide(castle.GetItemId(), castle.GetNum()); }

Strength StrengthOf(const Counts& garrison) {
    Strength sum;
    for (const auto& [kind, count] : garrison) {
        sum.size += count;
        // The table gives power per hundred soldiers, so 150 soldiers of power 50 add 75. A kind
        // without a row adds to the size alone.
        if (const auto army = ArmyManager::Instance()->GetDataByID(kind))
            sum.power += int64_t{count} * army->GetPower() / 100;
    }
    return sum;
}

}  // namespace CastleRules

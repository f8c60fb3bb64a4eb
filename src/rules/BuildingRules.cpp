/*
 * Answers questions about buildings from table rows. The id of a level joins type and level: 1203
 * is type 12 at level 3. Lists that are too short yield 0, false or fewer needs instead of an
 * error.
 */
#include "rules/BuildingRules.h"

#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"

namespace BuildingRules {

int MostAt(int shipLevel, const Ovren::GDS::BuildingType& type) {
    const auto& limits = type.GetNumLimit();
    return shipLevel >= 1 && shipLevel <= std::ssize(limits) ? limits[shipLevel - 1] : 0;
}

int FirstShipLevel(const Ovren::GDS::BuildingType& type) {
    const auto& limits = type.GetNumLimit();
    const auto first = std::ranges::find_if(limits, [](int limit) { return limit > 0; });
    // Ship levels start at 1 but positions at 0, so limits of {0, 0, 2} give level 3.
    return first == limits.end() ? 0 : static_cast<int>(first - limits.begin()) + 1;
}

bool IsAtTopLevel(int32_t levelId) {
    const auto type = BuildingTypeManager::Instance()->GetDataByID(TypeOf(levelId));
    // An id whose type has no row counts as being at the top level.
    return !type || LevelOf(levelId) >= type->GetMaxLevel();
}

bool MayStandOn(int plot, const Ovren::GDS::BuildingType& type) {
    const auto& range = type.GetBuildPos();
    return range.size() >= 2 && plot >= range[0] && plot <= range[1];
}

bool MaySwap(const Ovren::GDS::BuildingType& one, const Ovren::GDS::BuildingType& other) {
    // A change type of 0 rules out swapping, even between two buildings of the same type.
    return one.GetChangeType() > 0 && one.GetChangeType() == other.GetChangeType();
}

std::vector<Need> NeedsOf(const Ovren::GDS::BuildingLevel& row) {
    const auto &types = row.GetPreBuildingId(), &levels = row.GetPreBuildingLevel();
    std::vector<Need> needs;
    for (size_t i = 0; i < std::min(types.size(), levels.size()); ++i)
        if (types[i] > 0 && levels[i] > 0) needs.push_back({types[i], levels[i]});
    return needs;
}

}  // namespace BuildingRules

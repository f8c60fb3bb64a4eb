#pragma once
#include <cstdint>
#include <vector>

namespace Ovren::GDS {
class BuildingLevel;
class BuildingType;
}  // namespace Ovren::GDS

inline constexpr int kShipBlock = 1;  // the plot of the main ship

// Rules for buildings: their places, limits and conditions. Client and server share them.
namespace BuildingRules {

// The id of a building's level is a row of BuildingLevel.
constexpr int32_t LevelId(int type, int level) { return type * 100 + level; }
constexpr int TypeOf(int32_t levelId) { return levelId / 100; }
constexpr int LevelOf(int32_t levelId) { return levelId % 100; }

int MostAt(int shipLevel, const Ovren::GDS::BuildingType& type);  // largest number of buildings of this type
// First level of the main ship that allows one; 0 if none does.
int FirstShipLevel(const Ovren::GDS::BuildingType& type);
bool MayStandOn(int plot, const Ovren::GDS::BuildingType& type);
bool MaySwap(const Ovren::GDS::BuildingType& one, const Ovren::GDS::BuildingType& other);

struct Need {
    int type, level;
};
std::vector<Need> NeedsOf(const Ovren::GDS::BuildingLevel& row);  // other buildings that must exist

}  // namespace BuildingRules

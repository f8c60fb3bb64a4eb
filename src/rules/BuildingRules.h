#pragma once
#include <cstdint>
#include <vector>

namespace Ovren::GDS {
class BuildingLevel;
class BuildingType;
}  // namespace Ovren::GDS

inline constexpr int kShipBlock = 1;  // the plot of the main ship

// What may be built where, and what it takes. Game and server reckon alike.
namespace BuildingRules {

// A building at a level is a row of BuildingLevel.
constexpr int32_t LevelId(int type, int level) { return type * 100 + level; }
constexpr int TypeOf(int32_t levelId) { return levelId / 100; }
constexpr int LevelOf(int32_t levelId) { return levelId % 100; }

int MostAt(int shipLevel, const Ovren::GDS::BuildingType& type);  // so many of them may stand
int FirstShipLevel(const Ovren::GDS::BuildingType& type);         // that allows one; 0 when none does
bool MayStandOn(int plot, const Ovren::GDS::BuildingType& type);
bool MaySwap(const Ovren::GDS::BuildingType& one, const Ovren::GDS::BuildingType& other);

struct Need {
    int type, level;
};
std::vector<Need> NeedsOf(const Ovren::GDS::BuildingLevel& row);  // other buildings

}  // namespace BuildingRules

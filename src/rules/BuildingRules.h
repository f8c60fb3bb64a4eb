#pragma once

namespace Ovren::GDS {
class BuildingLevel;
class BuildingType;
}  // namespace Ovren::GDS

inline constexpr int kShipBlock = 1;  // number of the block on which the main ship stands

// Rules for buildings: their places, limits and conditions. Client and server share them.
namespace BuildingRules {

// Returns the id that a building of this type and level has in the table BuildingLevel.
constexpr int32_t LevelId(int type, int level) { return type * 100 + level; }
constexpr int TypeOf(int32_t levelId) { return levelId / 100; }
constexpr int LevelOf(int32_t levelId) { return levelId % 100; }

// Returns the largest number of buildings of this type that a city can have at this level of the main ship.
int MostAt(int shipLevel, const Ovren::GDS::BuildingType& type);
// Returns the first level of the main ship that allows a building of this type; 0 if none does.
int FirstShipLevel(const Ovren::GDS::BuildingType& type);
// Returns whether a building of this id in the table BuildingLevel has the highest level of its type.
bool IsAtTopLevel(int32_t levelId);
bool MayStandOn(int plot, const Ovren::GDS::BuildingType& type);
bool MaySwap(const Ovren::GDS::BuildingType& one, const Ovren::GDS::BuildingType& other);

struct Need {
    int type, level;
};
// Returns the buildings, with their levels, that a city must have before this level of a building can be built.
std::vector<Need> NeedsOf(const Ovren::GDS::BuildingLevel& row);

}  // namespace BuildingRules

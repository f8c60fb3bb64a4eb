#pragma once
#include <cstdint>
#include <functional>

#include "rules/ResourcesType.h"

namespace Ovren::GDS {
class BuildingLevel;
}

// What the city's mines bring in, and how much of it nobody can take, by ResourcesType. Game and server reckon alike.
namespace ResourceRules {

int BuildingOf(int resourceType);  // that brings it in
int ResourceOf(int buildingType);  // 0 for buildings that bring in nothing

// The effects of the four resources follow each other, energy first: the one of this resource, told the one of energy.
constexpr int32_t EffectOf(int resourceType, int32_t effectOfEnergy) {
    return effectOfEnergy + (resourceType == ResourcesType::Energy  ? 0
                             : resourceType == ResourcesType::Metal ? 1
                                                                    : resourceType - 1);
}

int HourlyOutput(int own, int bonus);  // of one mine, with the player's share
// How much the building holds before it has to be emptied. `effect` tells the player's.
int Capacity(const Ovren::GDS::BuildingLevel& row, const std::function<int(int id)>& effect);

int64_t SafeAmount(int ofWarehouses, int bonus);

}  // namespace ResourceRules

#pragma once
#include "rules/ResourcesType.h"

namespace Ovren::GDS {
class BuildingLevel;
}

// Rules for the output of the city's mines and the protected amounts, by ResourcesType. Client and server share them.
namespace ResourceRules {

int BuildingOf(int resourceType);  // type of the building that produces the resource
int ResourceOf(int buildingType);  // type of the resource that the building produces; 0 if none

// Returns the effect for this resource. The effects of the four resources follow each other, energy first.
constexpr int32_t EffectOf(int resourceType, int32_t effectOfEnergy) {
    return effectOfEnergy + (resourceType == ResourcesType::Energy  ? 0
                             : resourceType == ResourcesType::Metal ? 1
                                                                    : resourceType - 1);
}

int HourlyOutput(int own, int bonus);  // returns what a mine produces in an hour: `own`, raised by the share `bonus`
// Returns how much output a mine can hold until the player collects it. `effect` returns the player's value of an
// effect.
int Capacity(const Ovren::GDS::BuildingLevel& row, const std::function<int(int id)>& effect);

int64_t SafeAmount(int ofWarehouses, int bonus);

}  // namespace ResourceRules

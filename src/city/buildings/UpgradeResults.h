#pragma once
#include "gds/BuildingLevel.h"

// What a level of a building changes, as a line of the upgrade window.
struct UpgradeResultEntity {
    std::string effectName;  // a key, or a text
    std::string currentVal;  // empty: there was none before
    std::string upgradeVal;  // what is gained; empty: nothing
};

std::vector<UpgradeResultEntity> ResultsOfBuilding(const Ovren::GDS::BuildingLevel& row);
std::vector<UpgradeResultEntity> ResultsOfUpgrade(const Ovren::GDS::BuildingLevel& current,
                                                  const Ovren::GDS::BuildingLevel& next);

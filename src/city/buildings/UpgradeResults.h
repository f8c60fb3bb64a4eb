#pragma once
#include "gds/BuildingLevel.h"

// A value that a building's next level changes, or something that it opens, as a row of the upgrade window.
struct UpgradeResultEntity {
    std::string effectName;  // language key or text of the effect's name
    std::string currentVal;  // value at the building's present level; empty if there is none
    std::string upgradeVal;  // how much the next level adds; may be empty
};

std::vector<UpgradeResultEntity> ResultsOfBuilding(const Ovren::GDS::BuildingLevel& row);
std::vector<UpgradeResultEntity> ResultsOfUpgrade(const Ovren::GDS::BuildingLevel& current,
                                                  const Ovren::GDS::BuildingLevel& next);
// Returns the most important things that this level of the main ship opens, such as new buildings.
std::vector<UpgradeResultEntity> ResultsOfShip(int level);
// Returns a line for each gain, for the window of a building whose levels are described in words.
std::string ListGains(const std::vector<UpgradeResultEntity>& results);

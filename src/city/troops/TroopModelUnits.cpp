#include "city/buildings/BuildingInfoModel.h"
#include "city/troops/TroopModel.h"
#include "net/ModelManager.h"

std::vector<TroopModel::Unit> TroopModel::GetArmyForBuildType(int buildType) {
    std::vector<Unit> units;
    for (const auto& [id, unit] : ArmyManager::Instance()->GetAllDataDict())
        if (unit->GetIsPlayer() && unit->GetBuildId() == buildType) units.push_back(unit);
    return units;
}

TroopModel::Unit TroopModel::GetArmyByUnitType(int buildType) {
    const auto units = GetArmyForBuildType(buildType);
    return units.empty() ? nullptr : units.front();
}

bool TroopModel::IsUnlocked(const Ovren::GDS::Army& unit) {
    const auto barracks = Model<BuildingInfoModel>()->GetMaxBuildingLevelDataByType(unit.GetBuildId());
    return barracks && barracks->GetLevel() >= unit.GetBuildLevel();
}

TroopModel::Unit TroopModel::MaxUnlockedArmy(int buildType) {
    Unit best;
    for (const Unit& unit : GetArmyForBuildType(buildType))
        if (IsUnlocked(*unit) && (!best || unit->GetUnitRank() > best->GetUnitRank())) best = unit;
    return best;
}

bool TroopModel::IsCanUpgrade(const Ovren::GDS::Army& unit) const {
    const Unit best = MaxUnlockedArmy(unit.GetBuildId());
    return best && unit.GetUnitRank() < best->GetUnitRank() && GetTotalTroopById(unit.GetID()) > 0;
}

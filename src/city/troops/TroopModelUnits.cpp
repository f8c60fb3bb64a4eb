/*
 * Answers questions about kinds of soldiers from the table Army: which barracks trains them, which
 * are unlocked, what their values are and how much space they take. armyDic holds the kinds by
 * barracks and is built when the tables arrive or at the first request. GetArmyForBuildType also
 * updates maxUnlockedArmy, which IsCanUpgrade reads later, so the order of these calls matters.
 */
#include "city/buildings/BuildingInfoModel.h"
#include "city/troops/LanderModel.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// The id must exist in the table, because the row is dereferenced unchecked. This holds for all
// methods below that read a value through UnitRow.
const Ovren::GDS::Army& UnitRow(int troopId) { return *ArmyManager::Instance()->GetDataByID(troopId); }

// Rounds to the nearest whole number: 7 at a rate of 0.5 gives 3.5 and so 4, while 5 gives 2.5 and
// so 2.
int64_t ShareOfValue(int64_t value, float rate) { return std::llrint(static_cast<float>(value) * rate); }

}  // namespace

// ---- Kinds of troops by building

void TroopModel::InitBuildTypeData() {
    armyDic.Sort(ArmyManager::Instance()->GetAllDataDict(), &Ovren::GDS::Army::GetBuildId);
}

TroopModel::Units TroopModel::GetArmyListForArmyType(int armyType) {
    // Covers a call that comes before OnTables has filled the groups.
    if (armyDic.IsEmpty()) InitBuildTypeData();
    return armyDic.Of(armyType);
}

TroopModel::Units TroopModel::GetArmyForBuildType(int buildType) {
    // This is a copy, so removing the enemies' kinds leaves armyDic complete for other callers.
    Units units = GetArmyListForArmyType(buildType);
    std::erase_if(units, [](const Unit& unit) { return !unit->GetIsPlayer(); });
    // Called for its side effect: it records the best unlocked kind in maxUnlockedArmy.
    GetMaxUnlockedLevel(units);
    return units;
}

TroopModel::Unit TroopModel::GetArmyByUnitType(int type) {
    for (const auto& [id, unit] : ArmyManager::Instance()->GetAllDataDict())
        if (unit->GetBuildId() == type) return unit;
    OvrenDebug::LogError(fmt::format("{}：该BuildId的建筑类型满足的士兵army表不存在", type));
    return nullptr;
}

bool TroopModel::TroopInBuildingById(int troopId, int buildType) {
    const Unit unit = ArmyManager::Instance()->GetDataByID(troopId);
    return unit && unit->GetIsPlayer() && unit->GetBuildId() == buildType;
}

bool TroopModel::IsUnlocked(const Ovren::GDS::Army& unit) {
    // The highest building of this type counts. Without such a building, the kind is locked.
    const auto barracks = Model<BuildingInfoModel>()->GetMaxBuildingLevelDataByType(unit.GetBuildId());
    return barracks && barracks->GetLevel() >= unit.GetBuildLevel();
}

std::optional<LockCondition> TroopModel::GetUnlockCondition(const std::vector<std::string>& conditions,
                                                            const std::vector<int>& conditionValue) {
    const auto all = UnlockCondition::GetUnlockConditionName(conditions, conditionValue);
    return all.empty() ? std::nullopt : std::optional(all.front());
}

int TroopModel::GetMaxUnlockedLevel(const Units& armys) {
    Unit best;
    // Only a higher rank replaces the best so far, so among equals the first in the list wins.
    for (const Unit& unit : armys)
        if (IsUnlocked(*unit) && (!best || unit->GetUnitRank() > best->GetUnitRank())) best = unit;
    if (!best) return 1;
    maxUnlockedArmy = best;
    return best->GetUnitRank();
}

bool TroopModel::IsCanUpgrade(const Ovren::GDS::Army& unit) const {
    // The rank is compared with the remembered kind, whatever its barracks. Call
    // GetArmyForBuildType for this unit's barracks first. With ranks 2 and 4, a player who owns at
    // least one soldier of rank 2 can upgrade.
    return unit.GetUnitRank() < MaxUnlockedLevel() && GetTotalTroopById(unit.GetID()) > 0;
}

// ---- Values of troops

int TroopModel::GetTroopAttack(int troopId) { return UnitRow(troopId).GetAttackValue(); }
int64_t TroopModel::GetTroopHP(int troopId) { return UnitRow(troopId).GetHPMax(); }
// The table holds range and speed in thousandths: 2500 becomes 2.5.
float TroopModel::GetAttackRange(int troopId) { return static_cast<float>(UnitRow(troopId).GetAttackRange()) / 1000; }
float TroopModel::GetMoveSpeed(int troopId) { return static_cast<float>(UnitRow(troopId).GetMoveSpeed()) / 1000; }
int64_t TroopModel::GetNPCHp(int troopId, float hpRate) { return ShareOfValue(GetTroopHP(troopId), hpRate); }

int TroopModel::GetNPCAttack(int troopId, float attackRate) {
    return static_cast<int>(ShareOfValue(GetTroopAttack(troopId), attackRate));
}

Ref<Sprite> TroopModel::GetTroopQuality(int quality) {
    return AssetManager::Instance()->LoadSpriteFromAtlas("Unit_rim_Q" + std::to_string(quality),
                                                         AssetManager::Atlas_Common);
}

// ---- Capacity

Ref<UnitAttributeData> TroopModel::GetNewTroopAttribute(int id, int count) {
    const auto& unit = UnitRow(id);
    return MakeRef(UnitAttributeData{.troopId = id,
                                     .troopName = Word(unit.GetUnitName()),
                                     .iconName = unit.GetIcon(),
                                     .count = count,
                                     .baseCapacity = unit.GetCapacity(),
                                     .quality = unit.GetQuality()});
}

Ref<UnitAttributeData> TroopModel::GetTroopAttributeForId(int troopId) const {
    const auto own = ownTroops.Find(troopId);
    // The substitute record isn't added to ownTroops, so it doesn't count in CalTroopsCapacity.
    return own ? *own : GetNewTroopAttribute(troopId, 1);
}

Ref<UnitAttributeData> TroopModel::GetTroopAttributeForIndex(int index) const {
    // An index outside troopIds gives null, whereas an id that is missing from ownTroops still
    // gives a record.
    return index >= 0 && index < std::ssize(troopIds) ? GetTroopAttributeForId(troopIds[index]) : nullptr;
}

Ref<TrainTroopData> TroopModel::GetTrainListForIndex(int index) const {
    return index >= 0 && index < std::ssize(trainList) ? trainList[index] : nullptr;
}

int TroopModel::CalTroopsCapacity() const {
    // For example, presets that take 40, 10 own soldiers of size 2 and 5 in training of size 3 add
    // up to 75.
    int capacity = Model<LanderModel>()->GetTeamsCapacity();
    for (const auto& [id, own] : ownTroops) capacity += own->baseCapacity * own->count;
    for (const auto& order : trainList) capacity += UnitRow(order->troopId).GetCapacity() * order->count;
    return capacity;
}

#pragma once
#include "city/buildings/UnlockCondition.h"
#include "engine/OrderedMap.h"
#include "gds/Army.h"
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace Msg {
struct InjuredSoldierInfo;
struct Job;
struct SoldierList;
struct TrainingTroopList;
}  // namespace Msg

namespace engine {
class Sprite;
}

// Soldiers of one kind, as lists show them.
struct UnitAttributeData {
    int troopId = 0;
    std::string troopName, iconName;
    int count = 0;
    int baseCapacity = 0;  // the space that one of them takes
    int quality = 0;
};

// Soldiers who wait for their training.
struct TrainTroopData {
    int troopId = 0, count = 0;
    int needTime = 0;  // seconds
};

// Wounded soldiers of one kind, and how many of them the player wants to heal.
struct TreatmentSoldier {
    int id = 0;
    int count = 0;
    int select = 0;
};

// The player's army as the server tells it, and the soldiers who are being trained or healed. Those are jobs of their
// building, where they wait until they are collected.
class TroopModel : public BaseModel {
public:
    using Troops = OrderedMap<int32_t, int32_t>;  // how many of each kind, the best first
    using Unit = Ref<Ovren::GDS::Army>;           // a kind of soldiers
    using Units = std::vector<Unit>;
    using Action = Delegate<void()>;  // once the server has agreed

    // ---- How many there are

    const Troops& GetTroops() const { return troopsDic; }  // at home
    const Troops& GetWoundedSoiders() const { return _woundedTroopsDic; }
    const Troops& GetMarchTroops() const { return marchTroopDic; }
    int GetAllTroops() const;                     // at home
    int GetOwnTroopCountById(int troopId) const;  // at home
    int GetTotalTroopById(int troopId) const;     // also in marches
    bool IsHaveWoundedTroop() const { return !_woundedTroopsDic.empty(); }
    static int CountOf(const Troops& troops);
    void ReduceTroopCount(int troopId, int count);  // at home, ahead of the server's push

    // ---- Kinds (TroopModelUnits.cpp)

    void InitBuildTypeData();
    Units GetArmyListForArmyType(int armyType);  // all that belong to this type of barracks, also those of enemies
    Units GetArmyForBuildType(int buildType);    // those that the player can train there, the weakest first
    static Unit GetArmyByUnitType(int type);     // the first that belongs there
    static bool TroopInBuildingById(int troopId, int buildType);
    static bool IsUnlocked(const Ovren::GDS::Army& unit);  // its barracks is high enough
    static std::optional<LockCondition> GetUnlockCondition(
        const std::vector<std::string>& conditions, const std::vector<int>& conditionValue);  // the first of them

    // The best unlocked kind of the barracks that GetArmyForBuildType was last asked for, and its rank.
    Unit MaxUnlockedArmy() const { return maxUnlockedArmy; }
    int MaxUnlockedLevel() const { return maxUnlockedArmy ? maxUnlockedArmy->GetUnitRank() : 0; }
    int GetMaxUnlockedLevel(const Units& armys);            // finds them among these; 1 when none is unlocked
    bool IsCanUpgrade(const Ovren::GDS::Army& unit) const;  // he has some, and they could be of that kind

    static int GetTroopAttack(int troopId);
    static int64_t GetTroopHP(int troopId);
    static int GetNPCAttack(int troopId, float attackRate);  // halves go to the even number
    static int64_t GetNPCHp(int troopId, float hpRate);
    static float GetAttackRange(int troopId);
    static float GetMoveSpeed(int troopId);
    static Ref<Sprite> GetTroopQuality(int quality);  // the frame of its picture

    // ---- Soldiers outside presets, for screens that plan with the space of landers. No push fills these lists.

    OrderedMap<int, Ref<UnitAttributeData>> ownTroops;
    std::vector<int> troopIds;  // in the order in which they are shown
    std::vector<Ref<TrainTroopData>> trainList;

    static Ref<UnitAttributeData> GetNewTroopAttribute(int id, int count);
    Ref<UnitAttributeData> GetTroopAttributeForId(int troopId) const;  // one soldier, when there is no such record
    Ref<UnitAttributeData> GetTroopAttributeForIndex(int index) const;
    Ref<TrainTroopData> GetTrainListForIndex(int index) const;
    int CalTroopsCapacity() const;  // that they and the presets take

    // ---- Training

    void GetNewTroops(int blockId);             // takes in those whose training is over
    static void TrainFinishTroop(int blockId);  // it is over
    static void InstantTraining(int blockId, Action action = {});
    static void CancelTraining(int blockId, Action action = {});

    // ---- Healing (TroopModelHealing.cpp). One group at a time, in the highest hospital.

    Ref<Msg::InjuredSoldierInfo> GetInjuredSoldierInfo() const { return _injuredSoldierInfo; }
    bool IsInjured() const;        // soldiers are being healed, or wait to be collected
    bool IsInjuring() const;       // the first
    bool IsInjuredFinish() const;  // the second
    enum class RecommendedSolutionType : int32_t { MarchPlayer = 0, MarchMonster = 1, MarchResource = 2, Heal = 3 };
    // As many as the player's resources can heal, the best first. For marches nobody is recommended.
    Troops RecommendedSolution(RecommendedSolutionType kind) const;
    static void FinishHealing(int blockId);
    static void RefreshHospitalTips();
    void FollowHospital();
    static void InjuredSoldiers(const Troops& soldiers, bool fastbuy, Action action = {});
    static void ImmediatelyFinishCure(Action action = {});
    static void CancelInjuredSoldiers(Action action = {});
    void GainWoundedSoldiers(int blockId);  // takes in those who have been healed there

    static void DismissTroops(int troopId, int count, Action action);
    static void DismissWoundedSoldiers(int troopId, int count, Action action);

    void OnTables() override { InitBuildTypeData(); }
    void InitAddServerMsgHandler() override;

private:
    void ReceiveServerTroopData(const Msg::SoldierList& list);
    void InitTrainList(const Msg::TrainingTroopList& list);
    void ReceiveServerInjuredSoldierInfo(const Ref<Msg::InjuredSoldierInfo>& info);

    Troops troopsDic, _woundedTroopsDic, marchTroopDic;
    Ref<Msg::InjuredSoldierInfo> _injuredSoldierInfo;
    RowGroups<Ovren::GDS::Army> armyDic;  // by the type of their barracks
    Unit maxUnlockedArmy;
};

// Healing needs no state beside that of TroopModel; this one keeps its place among the models.
class TreatmentModel : public BaseModel {
public:
    void InitAddServerMsgHandler() override {}
};

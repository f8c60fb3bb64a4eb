#pragma once
#include "city/buildings/UnlockCondition.h"
#include "gds/Army.h"
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

// Soldiers of one kind, as lists show them.
struct UnitAttributeData {
    int troopId = 0;
    std::string troopName, iconName;
    int count = 0;
    int baseCapacity = 0;  // space that one soldier takes
    int quality = 0;
};

// Soldiers who wait for their training, as an entry of TroopModel::trainList. Nothing fills that list at present.
struct TrainTroopData {
    int troopId = 0, count = 0;
    int needTime = 0;  // seconds that the training takes
};

// Wounded soldiers of one kind, and how many of them the player wants to heal.
struct TreatmentSoldier {
    int id = 0;
    int count = 0;
    int select = 0;
};

// The player's soldiers as the server sends them, and those who are being trained or healed. These belong to the job of
// a building and stay there until they are collected.
class TroopModel : public BaseModel {
public:
    using Troops = OrderedMap<int32_t, int32_t>;  // number of soldiers by the id of their kind
    using Unit = Ref<Ovren::GDS::Army>;           // a kind of soldiers
    using Units = std::vector<Unit>;
    using Action = Delegate<void()>;  // called after the server has accepted the request

    // ---- Numbers of soldiers

    const Troops& GetTroops() const { return troopsDic; }  // soldiers at home
    const Troops& GetWoundedSoiders() const { return _woundedTroopsDic; }
    const Troops& GetMarchTroops() const { return marchTroopDic; }
    int GetAllTroops() const;                     // number of soldiers at home
    int GetOwnTroopCountById(int troopId) const;  // number of this kind at home
    int GetTotalTroopById(int troopId) const;     // number of this kind at home and in marches
    bool IsHaveWoundedTroop() const { return !_woundedTroopsDic.empty(); }
    static int CountOf(const Troops& troops);
    void ReduceTroopCount(int troopId, int count);  // removes soldiers at home before the server's push arrives

    // ---- Kinds (TroopModelUnits.cpp)

    void InitBuildTypeData();
    Units GetArmyListForArmyType(int armyType);  // all kinds of this type of barracks, including those of enemies
    Units GetArmyForBuildType(int buildType);    // kinds that this type of barracks trains, the weakest first
    static Unit GetArmyByUnitType(int type);     // first kind in the table Army for this type of barracks
    static bool TroopInBuildingById(int troopId, int buildType);
    static bool IsUnlocked(const Ovren::GDS::Army& unit);  // whether the barracks has the level that the kind needs
    // Returns the first condition from the two columns of a table row, or nothing if there is none.
    static std::optional<LockCondition> GetUnlockCondition(const std::vector<std::string>& conditions,
                                                           const std::vector<int>& conditionValue);

    // MaxUnlockedArmy and MaxUnlockedLevel return the kind of soldiers that the last call of GetMaxUnlockedLevel has
    // found, and its rank. GetArmyForBuildType calls GetMaxUnlockedLevel for the kinds of a type of barracks.
    Unit MaxUnlockedArmy() const { return maxUnlockedArmy; }
    int MaxUnlockedLevel() const { return maxUnlockedArmy ? maxUnlockedArmy->GetUnitRank() : 0; }
    int GetMaxUnlockedLevel(const Units& armys);  // the rank of the best unlocked kind; 1 if none is unlocked
    // Returns whether the player has soldiers of this kind, at home or in marches, and a better kind is unlocked.
    bool IsCanUpgrade(const Ovren::GDS::Army& unit) const;

    static int GetTroopAttack(int troopId);
    static int64_t GetTroopHP(int troopId);
    // Returns the attack times `attackRate`, rounded; a half goes to the even number.
    static int GetNPCAttack(int troopId, float attackRate);
    static int64_t GetNPCHp(int troopId, float hpRate);
    static float GetAttackRange(int troopId);
    static float GetMoveSpeed(int troopId);
    static Ref<Sprite> GetTroopQuality(int quality);  // the frame of a soldier's picture in the colour of this quality

    // ---- Soldiers outside presets, for screens that plan with the space of landers. No push fills these lists.

    OrderedMap<int, Ref<UnitAttributeData>> ownTroops;
    std::vector<int> troopIds;  // ids of the kinds in ownTroops, in display order
    std::vector<Ref<TrainTroopData>> trainList;

    static Ref<UnitAttributeData> GetNewTroopAttribute(int id, int count);
    // Returns this kind's record in `ownTroops`. If there is none, returns a new record with a single soldier.
    Ref<UnitAttributeData> GetTroopAttributeForId(int troopId) const;
    Ref<UnitAttributeData> GetTroopAttributeForIndex(int index) const;
    Ref<TrainTroopData> GetTrainListForIndex(int index) const;
    int CalTroopsCapacity() const;  // space that the soldiers in ownTroops, in trainList and in all presets take

    // ---- Training

    void GetNewTroops(int blockId);             // collects the soldiers whose training is over
    static void TrainFinishTroop(int blockId);  // updates the barracks' bubble, because the training time is over
    static void InstantTraining(int blockId, Action action = {});
    static void CancelTraining(int blockId, Action action = {});

    // ---- Healing (TroopModelHealing.cpp). One group at a time, in the highest hospital.

    Ref<Msg::InjuredSoldierInfo> GetInjuredSoldierInfo() const { return _injuredSoldierInfo; }
    bool IsInjured() const;        // whether soldiers are being healed or wait to be collected
    bool IsInjuring() const;       // whether soldiers are being healed
    bool IsInjuredFinish() const;  // whether healed soldiers wait to be collected
    enum class RecommendedSolutionType : int32_t { MarchPlayer = 0, MarchMonster = 1, MarchResource = 2, Heal = 3 };
    // Returns which wounded to heal: as many as the player's resources can pay, the best first. Only Heal is supported;
    // for any other kind, the result is empty.
    Troops RecommendedSolution(RecommendedSolutionType kind) const;
    static void FinishHealing(int blockId);
    static void RefreshHospitalTips();
    void FollowHospital();
    static void InjuredSoldiers(const Troops& soldiers, bool fastbuy, Action action = {});
    static void ImmediatelyFinishCure(Action action = {});
    static void CancelInjuredSoldiers(Action action = {});
    void GainWoundedSoldiers(int blockId);  // collects the soldiers whose healing is over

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
    RowGroups<Ovren::GDS::Army> armyDic;  // all kinds of soldiers, grouped by the type of their barracks
    Unit maxUnlockedArmy;
};

// This model has no content, because the state of healing is in TroopModel. It only keeps its place in the list of
// models.
class TreatmentModel : public BaseModel {
public:
};

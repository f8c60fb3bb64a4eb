#pragma once
#include "engine/OrderedMap.h"
#include "gds/Army.h"
#include "net/BaseModel.h"

namespace Msg {
struct InjuredSoldierInfo;
struct Job;
struct SoldierList;
struct TrainingTroopList;
}  // namespace Msg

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
    using Action = Delegate<void()>;              // once the server has agreed

    // ---- How many there are

    const Troops& GetTroops() const { return troopsDic; }  // at home
    const Troops& GetWoundedSoiders() const { return _woundedTroopsDic; }
    const Troops& GetMarchTroops() const { return marchTroopDic; }
    int GetAllTroops() const;                     // at home
    int GetOwnTroopCountById(int troopId) const;  // at home
    int GetTotalTroopById(int troopId) const;     // also in marches
    bool IsHaveWoundedTroop() const { return !_woundedTroopsDic.empty(); }
    static int CountOf(const Troops& troops);

    // ---- Kinds (TroopModelUnits.cpp)

    static std::vector<Unit> GetArmyForBuildType(int buildType);  // that its barracks trains, the weakest first
    static Unit GetArmyByUnitType(int buildType);                 // the first of them
    static bool IsUnlocked(const Ovren::GDS::Army& unit);         // its barracks is high enough
    static Unit MaxUnlockedArmy(int buildType);                   // the best of them; nothing before the first one
    bool IsCanUpgrade(const Ovren::GDS::Army& unit) const;        // he has some, and they could be of a better kind

    // ---- Training

    void GetNewTroops(int blockId);  // takes in those whose training is over
    static void InstantTraining(int blockId, Action action = {});
    static void CancelTraining(int blockId, Action action = {});

    // ---- Healing (TroopModelHealing.cpp). One group at a time, in the highest hospital.

    Ref<Msg::InjuredSoldierInfo> GetInjuredSoldierInfo() const { return _injuredSoldierInfo; }
    bool IsInjured() const;              // soldiers are being healed, or wait to be collected
    Troops RecommendedSolution() const;  // as many as the player's resources can heal, the best first
    static void InjuredSoldiers(const Troops& soldiers, bool fastbuy, Action action = {});
    static void ImmediatelyFinishCure(Action action = {});
    static void CancelInjuredSoldiers(Action action = {});
    void GainWoundedSoldiers(int blockId);  // takes in those who have been healed there

    static void DismissTroops(int troopId, int count, Action action);
    static void DismissWoundedSoldiers(int troopId, int count, Action action);

    void InitAddServerMsgHandler() override;

private:
    void ReceiveServerTroopData(const Msg::SoldierList& list);
    void InitTrainList(const Msg::TrainingTroopList& list);
    void ReceiveServerInjuredSoldierInfo(const Ref<Msg::InjuredSoldierInfo>& info);

    Troops troopsDic, _woundedTroopsDic, marchTroopDic;
    Ref<Msg::InjuredSoldierInfo> _injuredSoldierInfo;
};

#pragma once
#include "core/Singleton.h"
#include "rules/MarchRules.h"

// The march that the player is putting together: its target, heroes, troops or goods, and its limits. All windows that
// prepare a march change this one object. It also sends the request.
class WorldMarchContainer : public Single<WorldMarchContainer> {
public:
    using Effects = MarchRules::Effects;
    static constexpr int kHeroSlots = 3;

    // ---- Whether the player may begin a march (WorldMarchContainerChecks.cpp). If not, a notice gives the reason.

    // Opens the dispatch window. `params` is [Battle, node], [Battle, node, choice of the rally's waiting time, from
    // 1], [Collect, node], [Union, rally's detail, rally's id] or [YuanSolider, garrison's detail].
    static void OnOpenWorldMarch(const Values& params);
    static void OnRally(const Ref<Msg::WorldNodeData>& node);
    static bool IsRally(bool showTips);
    static bool IsGarrison(bool showTips);
    // In spite of its name, returns true if none of these marches belongs to the player, who may then join. Otherwise
    // `showTips` shows the reason.
    static bool IsAlreadyInMarchs(const std::vector<Ref<Msg::MarchBaseInfo>>& marchs, bool showTips);

    // ---- Beginning and sending a march. InitMarch changes no heroes or troops.

    void InitMarch(const Msg::WPoint& point, Msg::MarchType type);
    void InitMarch(const Msg::WPoint& point, Msg::MarchType type, const Msg::S2CRallyDetail& rally);
    void InitMarch(const Msg::WPoint& point, Msg::MarchType type, const Msg::S2CGarrisonDetail& garrison);
    void OnWorldMarch();  // sends the planned march and clears this object
    // Saves the heroes and soldiers of the planned march as the formation with this index; -1 does nothing.
    void SaveGround(int index);
    void Clear();
    void Init() override;

    void SetCurMarchPoint(int x, int y);
    void SetMarchType(Msg::MarchType type) { WorldMarch.type = type; }
    Msg::MarchType GetMarchType() const { return WorldMarch.type; }
    void SetIsUseTitan(bool isUsed) { WorldMarch.titanType = isUsed ? 1 : 0; }
    bool IsUseTitan() const { return WorldMarch.titanType == 1; }
    void SetRally(int time) { WorldMarch.rallyTime = time; }
    int GetRally() const { return WorldMarch.rallyTime; }
    void SetUnion(std::string rallyId) { WorldMarch.rallyId = std::move(rallyId); }
    void SetOwnerFlag(int flag) { WorldMarch.ownerFlag = flag; }

    // ---- Troops (WorldMarchContainerTroops.cpp)

    int SelfMaxSoldierNum = 0;
    int CurSoldierNum = 0;  // number of soldiers in the march being prepared, when CalcSoldier last counted them
    // Maximum number of soldiers in the whole rally or garrison, and their current number without this march.
    int MaxUnionSoldierNum = 0, CurUnionSoldierNum = 0;
    int CurTotalUnionSoldierNum() const { return CurUnionSoldierNum + CurSoldierNum; }
    // Returns how many more soldiers fit into the march.
    int LessSoldierNum() const { return SelfMaxSoldierNum - CurSoldierNum; }
    std::vector<int> SoldierList() const;

    int GetSoldierCount(int id) const;
    void SetSoldierCount(int id, int count);
    void ClearSoldier() { Soldiers = {}; }
    // Sets the number of soldiers of the kind `id`: `count`, or fewer if the march has no more room beside `cur`
    // soldiers. Adds the number to `cur`.
    bool SetMarchSolider(int& cur, int id, int count);
    void CalcSoldier(int& minSpeed, int64_t& power, int& weight);
    void CheckSoldierCount();  // removes from the planned march the soldiers who are no longer at home
    void QuickChooseSoldier();
    static bool compareSoldier(int a, int b);   // order of soldier kinds: the highest rank first
    static bool compareSoldier2(int a, int b);  // order of soldier kinds: first those that carry most

    // ---- Heroes; 0 stands for an empty slot

    void SetHeroId(int slot, int id) { Heros.at(slot) = id; }
    int GetHeroId(int slot) const { return Heros.at(slot); }
    std::vector<int> GetMarchHeros() const;
    int GetHeroIndexById(int id) const;  // returns the index of the hero's slot; -1 if the hero is in none
    int GetFirstEmptyHeroIndex() const;  // returns the first empty slot; if all are taken, slot 0
    void QuickSelectHero();

    // ---- Effects that count for this kind of march

    void ClearAllAttr();
    void InitPlayerMarchEffect(const Effects& effects) { attributePlayer = effects; }
    void InitHeroMarchEffect(const std::vector<int32_t>& passiveSkills, int effectMarchType);
    void InitTitanEffect(const Effects& allEffect, int effectMarchType);
    int GetMarchTypeEffectValue(const std::vector<int32_t>& effectIds) const;
    void CalTroopCarryEffect();
    // Calculates the maximum number of soldiers in the march. Returns true if it is the same as before.
    bool CalMarchSoldierCount();
    void ShowTroopStatisti() const;

    // ---- Transport. Index 0 is the resource of type 1.

    float curTax = 1;                                      // share of the load that arrives after tax
    int CurResource = 0, ResourceTotal = 0;                // current and maximum load of resources, before tax
    int CurResourceWithTax = 0, ResourceTotalWithTax = 0;  // current and maximum load after tax
    int RemainResource() const { return ResourceTotal - CurResource; }
    static constexpr int kMaxResources = 2'000'000'000;

    void InitResouce(const Msg::WPoint& point);
    void SetResouce(int index, int64_t count) { resouceCount.at(index + 1) = count; }
    int64_t GetResource(int index, bool tax) const;
    void SetCurResource();

private:
    void JoinGroup(const Msg::WPoint& point, Msg::MarchType type, const Msg::RallyBaseInfo& group);
    void Send(const Ref<Msg::C2SWorldMarch>& request, int attempt);
    void ChooseGatherers();

    Msg::C2SWorldMarch WorldMarch;
    MarchRules::Soldiers Soldiers;  // count of each chosen kind; a kind stays even if its count becomes 0
    std::array<int, kHeroSlots> Heros{};
    std::array<int64_t, 5> resouceCount{};
    Effects attributePlayer, attributeHero, attributeTitan;
    double TroopWeightEffect = 1;
    std::optional<int> roomInGroup_;
};

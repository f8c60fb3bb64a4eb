#pragma once
#include "gds/ExpeditionMission.h"
#include "net/BaseModel.h"
#include "rules/MissionRules.h"

struct BattleData;
struct BattleUnit;

// The campaign: the player's progress, the team for the next battle, and the data of that battle.
class ChapterModel : public BaseModel {
public:
    using Mission = Ref<Ovren::GDS::ExpeditionMission>;
    using Skills = std::vector<int32_t>;  // ids of the skills that a kind of troops has

    // ---- Missions (ChapterModel.cpp)

    int GetCurrentExpeditionId() const { return currentExpeditionId; }  // id of the furthest mission that is open
    // The player's record of the mission; nothing if the player hasn't fought it yet.
    Ref<Msg::Expedition> GetExpeditionById(int id) const;
    static constexpr int kGoals = 3;
    std::array<bool, kGoals> GetStars(int id) const;  // which goals of the mission the player has reached
    int CountStars(int id) const;
    // Returns how many attempts at the mission are left today; `defaultCount` if the player hasn't fought it yet.
    int GetMissionChallengeCount(int id, int defaultCount) const;
    // Returns how many attempts at the mission the player has bought today. For a mission that wasn't fought yet,
    // returns the number from the previous call.
    int GetCurBuyCount(int id);
    void BuySweepCount(int id, Delegate<void()> bought);  // buys another attempt, then calls `bought`
    // Returns whether a tap on the mission opens its details. Only a mission that can be won once, and has been won,
    // has none.
    bool IsShowDetailUI(int chapterId, int partId) const;
    // Returns whether the player has only this mission left to win in its chapter.
    bool CanCompleteChapter(const Ovren::GDS::ExpeditionMission& mission) const;
    // Returns the id of the rematch that the chapter's map shows while an enemy is back for an event: `wanted` if it is
    // open there, otherwise the easiest one, or the last one if the player has won all. 0: no enemy is back.
    static int GetRematch(int chapterId, int wanted = 0);
    static Mission GetPartForChapterId(int chapterId, int partId);
    static int GetBattleNum();  // returns for how many battles the player's stamina suffices
    // These two functions change the player's progress without waiting for the server's push. The game doesn't call
    // them.
    void UpdateExpeditionCount(int id, int useCount);
    void UpgradeToNextExpedition();
    bool IsOpenHeroExploreObj() const;  // whether the player has come far enough to send heroes exploring
    static std::array<std::string, kGoals> DescribeGoals(const Ovren::GDS::ExpeditionMission& mission,
                                                         const std::string& place);

    int BattleExpeditionId = 0;  // id of the mission that the player has tapped last; the game doesn't read it
    int BuyCount = 0;  // how many attempts at a mission were bought today, as GetCurBuyCount has returned it last

    // ---- The team, in the order in which the player has chosen the heroes. Windows that choose a new team clear it
    // first. During a battle it must not change.

    void AddSelectHeroId(int heroId) { currentSelectIds.push_back(heroId); }
    void UnSelectByHeroId(int heroId);
    void ClearAllSelectedDatas() { currentSelectIds.clear(); }
    int GetSelectHeroCount() const { return static_cast<int>(currentSelectIds.size()); }
    const std::vector<int>& GetSelectHeroList() const { return currentSelectIds; }
    bool IsSelectedForHeroId(int heroId) const;
    std::map<int, int> comboEffect;  // total effects of the team's combo, by effect id
    bool titanInBattle = false;      // whether the titan takes part in the battle
    bool isTitanWanted = true;       // whether the titan is chosen for the next battle; false after a battle without it

    // Stores the request that starts the player's first battle, and the mission. A later step of the tutorial sends the
    // request.
    void SetGuideData(Ref<Msg::StartPve> request, Mission mission);
    const Ref<Msg::StartPve>& GetGuideSp() const { return spGuide; }
    const Mission& GetGuideMission() const { return missionGuide; }

    // ---- The window that opens in the city after a battle. The first flag that is set counts.

    bool StarBattleFlag = false, IsRecruteHero = false, IsHeroLevelUp = false, IsOpenTech = false;
    // Whether the next mission to be opened leads directly to the choice of heroes; nothing sets it so far.
    bool RestartBattleFlag = false;

    // ---- The battle (ChapterModelBattle.cpp)

    void InitBattleData(const Mission& mission);  // creates the battle's data from the team and the mission
    const Ref<BattleData>& GetBattleData() const { return mBattleData; }
    const std::vector<Ref<BattleUnit>>& GetMyTroopsData() const;
    std::vector<Ref<BattleUnit>> GetSelfTroopDataByTeamIndex(int teamIndex) const;
    using Units = std::vector<Ref<BattleUnit>>;
    static Units GetBattleUnitByTeamIndex(const Units& list, int teamIndex);
    Units GetDefenderNpcTroopDataForTeamIndex(int teamIndex) const;
    int GetDefenderTeamCount() const;
    // Returns the next enemy wave, or nothing after the last one.
    Ref<BattleUnit> GetCurrentEnemyTroopData();
    void ResetDefenderTeamIndex();
    // Returns one of the waiting groups of troops, which gets the card of `exitTroop`. `exitTroop` has landed, and
    // joins the waiting groups.
    Ref<BattleUnit> GetWaitJoinTroop(const Ref<BattleUnit>& exitTroop);
    bool IsDestoryTroopLander() const;  // whether no troops are waiting to replace landed ones

    // ---- Values of troops in the battle (ChapterModelBuffs.cpp). The player's troops get the effects of the heroes'
    // passive skills and of their combo, if these apply to the troops' building. Enemies only have their own skills.

    float GetPVEAttackVal(float baseVal, int buildType, const Skills& armySkill, bool isPlayers = true) const;
    float GetPVEDefenderVal(float baseVal, int buildType, const Skills& armySkill, bool isPlayers = true) const;
    float GetPVETroopHP(float baseVal, int buildType, const Skills& armySkill, bool isPlayers = true) const;
    // Returns how much the chosen heroes add to the effects `buffIds`, by their passive skills and their combo. Effects
    // for troops of another building than `buildType` are left out.
    int GetBattleBuffVal(int buildType, const std::vector<int>& buffIds) const;
    // Returns how much troops with these skills add to the effects `buffIds` themselves.
    static int GetPVEArmyBuff(const Skills& armySkill, const std::vector<int>& buffIds);
    // Returns the damage factor of troops with these skills against this type of target.
    static float GetPVEDamageRatio(const Skills& armySkill, int targetType);

    void InitAddServerMsgHandler() override;

private:
    struct Effects;
    void ReceiveExpeditionListDatas(const Msg::ExpeditionList& list);
    void ReceiveExpeditionData(const Ref<Msg::Expedition>& record);
    void InitAttackTroopDatas(const Mission& mission);
    void InitDefenseTroopDatas(const Ovren::GDS::ExpeditionMission& mission);
    void InitBattleHeroBuffs();
    float Improve(float value, const Effects& effects, int buildType, const Skills& armySkill, bool isPlayers) const;

    std::map<int, Ref<Msg::Expedition>> expeditionDict;
    int currentExpeditionId = 0;
    std::vector<int> currentSelectIds;
    Ref<BattleData> mBattleData;
    Ref<Msg::StartPve> spGuide;
    Mission missionGuide;
};

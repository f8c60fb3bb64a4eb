#pragma once
#include <array>
#include <map>

#include "gds/ExpeditionMission.h"
#include "msg/battle.h"
#include "msg/dataModel.h"
#include "net/BaseModel.h"
#include "rules/MissionRules.h"

struct BattleData;
struct BattleUnit;

// The campaign: how far the player has come, whom he sends into the next battle, and what that battle is made from.
class ChapterModel : public BaseModel {
public:
    using Mission = Ref<Ovren::GDS::ExpeditionMission>;
    using Skills = std::vector<int32_t>;  // of an army

    // ---- Missions (ChapterModel.cpp)

    int GetCurrentExpeditionId() const { return currentExpeditionId; }  // the furthest one that is open
    Ref<Msg::Expedition> GetExpeditionById(int id) const;               // nothing for one that he has not fought
    static constexpr int kGoals = 3;
    std::array<bool, kGoals> GetStars(int id) const;  // which goals he has reached
    int CountStars(int id) const;
    int GetMissionChallengeCount(int id, int defaultCount) const;  // attempts that are left
    int GetCurBuyCount(int id);  // attempts that he has bought; what it read last, where he has not fought
    void BuySweepCount(int id, Delegate<void()> bought);   // one more attempt
    bool IsShowDetailUI(int chapterId, int partId) const;  // he can fight it, perhaps again
    static Mission GetPartForChapterId(int chapterId, int partId);
    static int GetBattleNum();  // for so many he has the strength
    // Both go ahead of the server.
    void UpdateExpeditionCount(int id, int useCount);
    void UpgradeToNextExpedition();
    bool IsOpenHeroExploreObj() const;  // he has come far enough for heroes to explore
    static std::array<std::string, kGoals> DescribeGoals(const Ovren::GDS::ExpeditionMission& mission,
                                                         const std::string& place);

    int BattleExpeditionId = 0;  // the mission that he has looked at last
    int BuyCount = 0;            // what GetCurBuyCount has read last

    // ---- The team, in the order in which he has chosen it. Whoever chooses heroes clears it first, and nobody changes
    // it during a battle.

    void AddSelectHeroId(int heroId) { currentSelectIds.push_back(heroId); }
    void UnSelectByHeroId(int heroId);
    void ClearAllSelectedDatas() { currentSelectIds.clear(); }
    int GetSelectHeroCount() const { return static_cast<int>(currentSelectIds.size()); }
    const std::vector<int>& GetSelectHeroList() const { return currentSelectIds; }
    bool IsSelectedForHeroId(int heroId) const;
    std::map<int, int> comboEffect;  // what they gain together, by effect
    bool titanInBattle = false;      // he comes along

    // The player's first battle begins when the tutorial says so, with this request.
    void SetGuideData(Ref<Msg::StartPve> request, Mission mission);
    const Ref<Msg::StartPve>& GetGuideSp() const { return spGuide; }
    const Mission& GetGuideMission() const { return missionGuide; }

    // ---- What opens in the city when he comes back from a battle: the first of these that is set

    bool StarBattleFlag = false, IsRecruteHero = false, IsHeroLevelUp = false, IsOpenTech = false;
    bool RestartBattleFlag = false;  // the next mission that is shown goes on to the choice of heroes by itself

    // ---- The battle (ChapterModelBattle.cpp)

    void InitBattleData(const Mission& mission);  // from the team and the mission
    const Ref<BattleData>& GetBattleData() const { return mBattleData; }
    const std::vector<Ref<BattleUnit>>& GetMyTroopsData() const;
    std::vector<Ref<BattleUnit>> GetSelfTroopDataByTeamIndex(int teamIndex) const;
    using Units = std::vector<Ref<BattleUnit>>;
    static Units GetBattleUnitByTeamIndex(const Units& list, int teamIndex);
    Units GetDefenderNpcTroopDataForTeamIndex(int teamIndex) const;
    int GetDefenderTeamCount() const;
    // Takes the next wave of the enemy out; nothing after the last one.
    Ref<BattleUnit> GetCurrentEnemyTroopData();
    void ResetDefenderTeamIndex();
    // Troops that have waited take the place of some that have just landed, and those wait.
    Ref<BattleUnit> GetWaitJoinTroop(const Ref<BattleUnit>& exitTroop);
    bool IsDestoryTroopLander() const;  // nobody waits

    // ---- What troops are worth in it, with all that the heroes' passive skills and their combo give to troops of that
    // building (ChapterModelBuffs.cpp). Those of the other side have only their own skills.

    float GetPVEAttackVal(float baseVal, int buildType, const Skills& armySkill, bool isPlayers = true) const;
    float GetPVEDefenderVal(float baseVal, int buildType, const Skills& armySkill, bool isPlayers = true) const;
    float GetPVETroopHP(float baseVal, int buildType, const Skills& armySkill, bool isPlayers = true) const;
    int GetBattleBuffVal(int buildType, const std::vector<int>& buffIds) const;           // by the heroes
    static int GetPVEArmyBuff(const Skills& armySkill, const std::vector<int>& buffIds);  // by their own skills
    // How much harder troops with these skills hit those of that type.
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

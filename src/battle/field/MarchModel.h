#pragma once
#include "battle/field/BattleData.h"
#include "net/BaseModel.h"

class HeroData;
struct TeamData;

// A team of up to five heroes for a battle outside the campaign, and the data of that battle. The game has no such
// battles, so nothing uses this model.
class MarchModel : public BaseModel {
public:
    static constexpr int maxLanderNum = 5;
    static constexpr int kAnySlot = -1;
    using Stacks = std::vector<Ref<BattleUnit>>;

    // ---- The team. The registered handler is called after each change.

    void RegisterNotifyHandler(Delegate<void()> handler) { notifyUIHandler = std::move(handler); }
    // These three functions change the list of chosen heroes, but not selectdTeams, the slots of the team.
    void AddSelectedData(const Ref<HeroData>& hero);
    void RemoveSelectedData(const Ref<HeroData>& hero);
    void ClearSelectedData();
    // Adds the hero to the team, or removes a hero who is already in it. `index` is the slot that changes with it;
    // kAnySlot takes the first that fits.
    void ChangeSelectData(const Ref<HeroData>& hero, int index);
    void InitLastTeamInfo(int index, const Ref<HeroData>& hero);
    bool IsSelectData(const Ref<HeroData>& hero) const;
    const Ref<HeroData>& GetSelectedById(int slot) const { return selectdTeams.at(slot); }
    int GetSelectedCount() const { return static_cast<int>(selectdTeamDatas.size()); }
    // Returns the ids of the chosen heroes, in the order in which they were chosen.
    std::vector<int32_t> GetDefenceTeamData() const;

    // ---- Marches that are idle and could set out

    void InitIdeleDatas();
    const Ref<TeamData>& GetTeamDataForIndex(int index) const { return idleTeamDatas.at(index); }
    int GetTotalIdleTeamsCount() const { return static_cast<int>(idleTeamDatas.size()); }

    // ---- The battle. While mBattleData is unset, all lists of its troops are empty.

    bool IsStarBattle = false;
    // Marks the battle as started, whatever `status` is, and clears the list of chosen heroes.
    void SetMyLnaderStatus(int status);
    bool IsLastFIghtCanGet = false;
    // Returns whether the player may take the place on the map for which the battle is fought. SetCanGetTheBloclk(true)
    // has no effect unless IsLastFIghtCanGet is set.
    bool CanGetTheBloclk() const { return IsCanGet; }
    void SetCanGetTheBloclk(bool canGet);

    Ref<BattleData> mBattleData;
    // `teamIndex` of each wave that is still to come: in the first list the waves of enemy players, in the second those
    // that the game controls.
    std::deque<int> defenderPlayerTeamIndex, defenderNpcTeamIndex;
    const std::deque<int>& GetUnUseNpcTeams() const { return defenderNpcTeamIndex; }
    BattleFithterType LastFIghtType = BattleFithterType::None;
    int GetDefenderTeamCount() const { return defenderTeamCount; }
    int GetEnterCD() const { return enterCD; }
    const Ref<BattleData>& GetBattleData() const { return mBattleData; }
    Stacks GetMyTroopsData() const { return mBattleData ? mBattleData->attackTroop : Stacks(); }
    Stacks GetSelfTroopDataByTeamIndex(int index) const;
    Stacks GetDefenderPlayerTroopDataForTeamIndex(int index) const { return FindDefenders(index, false); }
    Stacks GetDefenderNpcTroopDataForTeamIndex(int index) const { return FindDefenders(index, true); }
    Stacks GetCurrentEnemyTroopData();  // removes and returns the next wave; the waves of players come first

private:
    Stacks FindDefenders(int index, bool isNpc) const;

    std::array<Ref<HeroData>, maxLanderNum> selectdTeams;
    std::vector<Ref<HeroData>> selectdTeamDatas;
    std::vector<Ref<TeamData>> idleTeamDatas;
    Delegate<void()> notifyUIHandler;
    int defenderTeamCount = 0, enterCD = 0;  // number of the enemy's waves, and seconds between them; never set
    bool IsCanGet = false;
};

#pragma once
#include "battle/screen/BaseBattleUI.h"

class BattleLander;
class ChapterModel;
class EndBattleHeroItem;
class ItemInfoDataCell;
class SoundPlayLogic;
namespace Ovren::GDS {
class ExpeditionMission;
}
namespace engine {
class Slider;
class Text;
}  // namespace engine

// The screen of a mission's battle: its clock, the energy that everything costs, a card for each hero and each stack of
// troops, and at the end what it was worth. It counts down, lets the battle begin, and tells the server how it went.
class Battle : public BaseBattleUI {
public:
    // ---- The pace. Whatever happens in the battle follows it.

    void NormalSpeedGame() { SetPace(1); }
    void SlowSpeedGame() { SetPace(0.5f); }  // while the player aims
    void PauseGame() { SetPace(0); }

    // ---- For the cards

    static constexpr int kMostEnergy = 10;
    void ReduceEnergy(int points);
    const std::vector<Handle<BattleLander>>& HeroBattleLanders() const { return heroBattleLanders; }
    const std::vector<Handle<BattleLander>>& SoliderLanders() const { return soliderBattleLanders; }

    // ---- What the battle tells and asks

    void EndBattle(EndBattleType result) override;
    void HeroDie(int heroId) override;
    void FreezeHero(int heroId, float reliveTime) override;
    void ResumeHero(int heroId) override;
    void UpdateHeroHP(int heroId, float part) override;
    void AddBattleAction(Msg::PveActionType action, int id) override;
    bool GetStartBattleFlag() const override { return startBattleFlag; }
    int GetCurrentEnergyNum() const override { return currentEnergy; }
    float GetEnergyTime() const override { return configEnergyTime; }
    Ref<BattleUnit> GetWaitUnitToBattle(const Ref<BattleUnit>& exitTroop) override;

    // ---- Buttons

    void ShowSetting();
    void ClickContinue();
    void ClickExit();
    void ClickComplete();
    void ClickRestar();
    void ClickHeroUI();  // the three ways to become stronger after a defeat
    void ClickRecruteHero();
    void ClickTechUI();

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    BOUND(Battle)
    void SetPace(float scale);

    // ---- It begins
    void InitBattleLanders();
    Handle<BattleLander> AddLander(const Ref<BattleUnit>& unit);
    bool ShowPlot(int plot, const char* key, void (Battle::*finished)());
    void CompleteDialog();
    void StartCd();
    void UpdateCD();
    void StartBattle();

    // ---- It goes on
    void UpdateBattleTime();
    void NotifyEnemy();
    void RefillEnergy();
    void ShowEnergy(int points);
    Handle<BattleLander> FindHeroLander(int heroId) const;

    // ---- It ends (BattleEnd.cpp)
    void ReceiveEnd(EndBattleType result, const Ref<Msg::EndPveResult>& answer);
    void ShowFailure();
    void ShowVictoryUI();
    void LoadMainScene();

    Handle<Text> attackName, defenderName, taskOne, taskTwo, taskThree;
    Handle<Text> battleTime, enemyCount, cd, energyTxt;
    Handle<Slider> energyNum;
    Handle<SceneObject> energyEffect, startBattleImg, timeWarning;
    Handle<SceneObject> heroParent, titanParent, unitParent;
    Handle<SceneObject> goals, topGo, bottomGo, settingGo, failedGo, vicitoryGo;

    std::vector<Handle<SceneObject>> stars;
    std::vector<Handle<Text>> victoryTasks;
    std::vector<Handle<EndBattleHeroItem>> heroItems;
    std::vector<Handle<ItemInfoDataCell>> rewardItems;

    Ref<ChapterModel> chapterModel;
    Ref<Ovren::GDS::ExpeditionMission> mission;
    Ref<Msg::EndPveResult> pveResult;
    std::vector<Ref<Msg::PveBattleAction>> battleActList;
    std::vector<Handle<BattleLander>> heroBattleLanders, titanBattleLanders, soliderBattleLanders;
    Handle<SoundPlayLogic> bgSound;
    Handle<SceneObject> dialogGo;

    // Seconds
    float originBattleTime = 0, configBattleTime = 0;  // the whole battle, and what is left of it
    float configEnergyTime = 2, configSpeedupTime = 0;
    bool startBattleFlag = false, isFast_ = false, isLate_ = false;
    int cdValue = 3;
    int currentEnergy = 0, currentEnemyCount = 0;
};

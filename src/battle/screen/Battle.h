#pragma once
#include "battle/screen/BaseBattleUI.h"
#include "battle/screen/BattlePace.h"
#include "battle/screen/FightRounds.h"
#include "core/OvrenUtils.h"

class BattleLander;
class ChapterModel;
class EndBattleHeroItem;
class SoundPlayLogic;
class UIMaskManager;
namespace Ovren::GDS {
class ExpeditionMission;
}
namespace engine {
class TweenAnimation;
}  // namespace engine

// The screen of a mission's battle. It shows the clock, the player's energy, a card for each hero and each stack of
// troops, and the result. It starts the battle after a countdown, and reports the result to the server.
class Battle : public BaseBattleUI {
public:
    // ---- The speed of the whole battle

    void NormalSpeedGame() { BattlePace::Normal(); }
    void SlowSpeedGame() { BattlePace::Slow(); }  // sets half the usual speed, while the player aims a skill
    void PauseGame() { BattlePace::Pause(); }

    // ---- For the cards

    static constexpr int kMaxEnergy = 10;
    void ReduceEnergy(int points);
    float GetAddEnergyTime() const { return configEnergyTime; }
    Handle<SceneObject> GetSkillParent() const { return skillGo; }
    int currentEnemyCount() const { return _EnemyCount; }  // number of enemy waves that have come
    // Sets the number of waves that have come, and reports it to the tutorial, which may wait for it.
    void SetCurrentEnemyCount(int count);
    const std::vector<Handle<BattleLander>>& HeroBattleLanders() const { return heroBattleLanders; }
    const std::vector<Handle<BattleLander>>& TitanBattleLanders() const { return titanBattleLanders; }
    const std::vector<Handle<BattleLander>>& SoliderLanders() const { return soliderBattleLanders; }

    void MoveHeroList(Vector3 offset, int count);  // moves the first `count` hero cards by -`offset`

    // ---- Implementation of BaseBattleUI

    void EndBattle(EndBattleType result) override;
    void HeroDie(int heroId) override;
    void FreezeHero(int heroId, float reliveTime) override;
    void ResumeHero(int heroId) override;
    void UpdateHeroHP(int heroId, float part) override;
    void AddBattleAction(Msg::PveActionType action, int id) override;
    void ShowControls(bool isShown) override;
    bool GetStartBattleFlag() const override { return startBattleFlag; }
    int GetCurrentEnergyNum() const override { return currentEnergy; }
    float GetEnergyTime() const override { return configEnergyTime; }
    Ref<BattleUnit> GetWaitUnitToBattle(const Ref<BattleUnit>& exitTroop) override;

    // ---- Buttons

    void ShowSetting();
    void ClickContinue();
    void CloseUI() override;  // ends a pause, or closes the result; called by the back key
    void ClickGiveUp();       // asks for confirmation; the battle stays paused until the player has answered
    void ClickExit();
    void ClickComplete();
    void ClickRestar();
    void ClickHeroUI();  // a button after a defeat: returns to the city, and offers to develop heroes
    void ClickRecruteHero();
    // Returns to the city; no XML file has a button for this, because research hardly helps in missions.
    void ClickTechUI();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    BOUND(Battle)

    // ---- The start of the battle
    void InitBattleLanders();
    Handle<BattleLander> AddLander(const Ref<BattleUnit>& unit);
    bool ShowPlot(int plot, const char* key, void (Battle::*finished)());
    void CompleteDialog();
    Routine PlayMusic();
    void FollowFight();
    void AnnounceVictory();
    double UntilNextBar() const;
    float FollowRound(int fighters);
    void StartCd();
    void UpdateCD();
    void StartBattle();
    void FollowFirstUnit();

    // ---- The course of the battle
    void UpdateBattleTime();
    void ShowSpeedStar();     // shows how long a victory still earns the star for speed
    void MarkFearedTroops();  // marks the cards of the troops that the newest husks fear
    void ExplainFearedSign();
    void NotifyEnemy();
    void CalmBeforeWave();
    void AnnounceWave() const;
    std::string_view SignalOf(int wave) const;  // returns the sound that announces a wave; empty for most waves
    // Shows the health of the player's base, and of the enemy's base or boss. If the player has to hold out, shows the
    // remaining time instead of the latter.
    void ShowBases();
    bool MustHoldOut() const;
    void WatchHoldingOut();
    void RefillEnergy();
    void AskForOrders();
    void SetEnergyFill(float fill);
    void ShowEnergy(int points);
    void ChooseEnergyColor();
    void PlayEnergyTween();
    void EnergyNumTweenComplete();
    Handle<BattleLander> FindHeroLander(int heroId) const;

    // ---- The end of the battle (BattleEnd.cpp)
    bool IsClockAhead() const;
    void SendEndPve();
    void SendKeptEndPve();
    void ReceiveEnd(const Ref<Msg::EndPveResult>& answer);
    void ShowEnd();
    void ShowFailure();
    void OfferHeroes();
    const char* FindMistake(bool isTimeUp) const;
    int64_t PowerOfTeam() const;
    bool IsTeamTooWeak() const;
    bool HasFreePlace() const;
    float GetWayToVictory() const;
    void ShowWhatWasMissing();
    Routine LetEndBeSeen();
    void ShowVictoryUI();
    void ShowRewards();
    // Plays the sound of the result; the music fades out. After `musicAfter` seconds, calm music follows a victory, and
    // only wind a defeat.
    void PlayEnd(std::string_view sound, float musicAfter, float volume = 1);
    void PlayEndMusic();
    void InitVictoryDatas();
    void InitHeroDatas();
    void InitRewardsData();
    void ExitActivityEffect();
    void LoadMainScene();

    Handle<Text> attackName, defenderName, taskOne, taskTwo, taskThree;
    Handle<Text> battleTime, speedStarTime, enemyCount, cd, energyTxt, defeatReason, wayText, teamPower;
    Handle<Slider> energyNum, attackHp, defenderHp, wayBar;
    Handle<Graphic> energyFill;
    Handle<SceneObject> energyEffect, startBattleImg, startBattleEffect;
    Handle<TweenAnimation> cdTween, battleTween;
    Handle<TweenAnimation> energyNumTween;  // lets the energy number swell with each new point
    Handle<SceneObject> speedStar;          // shown while a victory would earn the star for speed
    Handle<SceneObject> baseAlarm;          // flashes while enemies hit the player's base
    // energyTween plays when the energy starts to grow faster. timeTween and hitTween play in the last seconds of the
    // battle.
    Handle<TweenAnimation> energyTween, timeTween, hitTween;
    Handle<SceneObject> heroParent, titanParent, unitParent;
    Handle<SceneObject> startBattleObject, topGo, skillGo, bottomGo, settingGo, failedGo, wayGo, vicitoryGo;
    Handle<SceneObject> chapterEnd;  // headline over the scene at the end of a chapter, before the rewards
    Handle<Text> chapterTitle;
    Handle<SceneObject> tryAgain, trainFirst;  // buttons after a defeat; the second row is for weak teams

    std::vector<Handle<SceneObject>> stars;
    Handle<Text> victoryTitle;
    std::vector<Handle<Text>> victoryTasks;
    std::vector<Handle<EndBattleHeroItem>> heroItems;
    Handle<SceneObject> rewardContent;
    OvrenUtils::Cells ItemManagers;
    Handle<UIMaskManager> maskManager;

    Ref<ChapterModel> chapterModel;
    Ref<Ovren::GDS::ExpeditionMission> mission;
    bool isRepeated_ = false;        // whether the player has won this mission before
    bool completesChapter_ = false;  // whether a victory completes the chapter for the first time
    Ref<Msg::EndPve> report_;
    Ref<Msg::EndPveResult> pveResult;
    std::vector<Ref<Msg::PveBattleAction>> battleActList;
    std::vector<Handle<BattleLander>> heroBattleLanders, titanBattleLanders, soliderBattleLanders;
    Handle<SoundPlayLogic> bgSound, calmVoice, winningVoice, losingVoice;
    double musicBegan_ = 0;        // real time when the voices of the music began
    double bar_ = 1;               // seconds that a bar of the music lasts
    Handle<SoundPlayLogic> melee;  // distant noise of the fight, below its single blows
    FightRounds rounds_;
    // Whether the music announces the victory. It does as soon as the last wave is beaten: strong troops destroy a base
    // within seconds, which would be too short for that tune.
    bool isVictoryNear_ = false;
    // Share of its health that the enemy's base or boss had a second ago, and that it loses in a second on average.
    float enemyBefore_ = 1, enemyLoss_ = 0;
    Handle<SceneObject> dialogGo;

    // Seconds: the battle's duration and its remaining time; the time for a point of energy, and the remaining time at
    // which energy starts to grow twice as fast.
    float originBattleTime = 0, configBattleTime = 0;
    float configEnergyTime = 2, configSpeedupTime = 0;
    int64_t startBattleTime = 0;  // when the battle began, in server time
    bool startBattleFlag = false, showEnergyTween = false, showTimeTween = false;
    int cdValue = 3, _EnemyCount = 0;

    float energy_ = 0;           // fill of the energy bar, 0 to 1
    int currentEnergy = 0;       // energy in whole points, as shown on the screen
    bool calEnergyFlag = false;  // whether the energy is growing
    size_t energyColor_ = -1;    // index of the bar's current colour
};

#pragma once
#include "battle/screen/BaseBattleUI.h"
#include "battle/screen/BattlePace.h"

class VideoSkill;

// The screen of the opening battle. Nothing costs energy, and no result is reported. Now and then the battle pauses,
// and a hand shows how to drag a hero's skill onto the enemy. After these lessons, the player fights freely for a
// while.
class VideoBattle : public BaseBattleUI {
public:
    void NormalSpeedGame();
    void PauseGame();

    // Begins a lesson: pauses until the player has cast the hero's skill.
    void ShowGuideSkillEffect(int heroId, Vector3 position);
    // Casts the slot's skill where the player has dropped it. If that is too far from the enemies, casts it at the
    // lesson's place, or without a lesson at the nearest enemy.
    void ClickUseSkill(VideoSkill& slot, Vector3 dropped);
    bool IsBetweenLessons() const;  // whether the fight goes on for a moment after the previous lesson
    Handle<VideoSkill> GetSkillItemById(int heroId) const;
    void HoldCamera(bool isHeld);  // stops the camera on its way along the road, or lets it go on
    // Returns whether the enemies still stay, so that a skill of the player's choice can hit them.
    bool KeepsEnemies() const { return Clock::GameTime() < freeFightEnds; }
    bool IsFieldLeft() const;  // whether the enemies have had the time to run away
    void ShowClock(bool isShown);
    void EndFight();  // stops the clock, and hides the skills
    void BackCity();

    void InitVideoHeroSkill(int heroId) override;
    void HeroDie(int heroId) override;
    void FreezeHero(int heroId, float reliveTime) override;
    void ResumeHero(int heroId) override;
    bool GetStartBattleFlag() const override { return true; }

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(VideoBattle)
    void UpdateBattleTime();
    void ShowMoveHand();
    void EndLesson();
    void BeginFreeFight();
    void EndFreeFight();
    void AskForLastBlow();  // begins one more lesson, so that the battle doesn't end without the player
    void ReadySkills();     // lets the player cast all skills that are hidden
    void HideSkills();

    std::vector<Handle<VideoSkill>> skills;
    Handle<Text> battleTime;
    Handle<SceneObject> advice;  // panel with `adviceText`, which says what the hero's skill does
    Handle<Text> adviceText;
    float backCityTime = 10000;  // seconds until the city opens by itself

    size_t skillIndex = 0;     // index of the next free slot in `skills`
    int configBattleTime = 0;  // duration of the battle so far, in seconds
    int useSkillIndex = 0;     // number of lessons so far
    double nextLesson = 0;     // game time before which no other lesson begins
    // Game times: when the enemies may run away, and when they do so at the latest. 0 before the free fight.
    double freeFightEnds = 0, longestFreeFightEnds = 0;

    // ---- The lesson that is under way
    Handle<VideoSkill> chooseSkill;
    Vector3 skillPosition{0};
    Handle<SceneObject> handGo;
};

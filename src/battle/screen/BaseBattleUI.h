#pragma once
#include "rules/MissionRules.h"
#include "ui/windows/BaseUI.h"

class OvrenRTSManager;
struct BattleUnit;

// The interface between a battle and its screen. OvrenRTSManager opens the screen and reports events to it; cards and
// skill slots read its state. Each screen overrides the functions that it needs.
class BaseBattleUI : public BaseUI {
public:
    Handle<OvrenRTSManager> RTSManager;  // the battle that the screen shows; set before the screen's first frame

    // ---- Events of the battle. Events of units without a card are ignored.

    virtual void EndBattle(EndBattleType /*result*/) {}  // called once, when the battle has ended
    virtual void HeroDie(int /*heroId*/) {}              // called when the hero has died for good
    // Called when the hero has fallen; `reliveTime`: seconds until the hero comes back.
    virtual void FreezeHero(int /*heroId*/, float /*reliveTime*/) {}
    virtual void ResumeHero(int /*heroId*/) {}  // called when the hero has come back
    // Called when the hero's health has changed; `part`: share that is left.
    virtual void UpdateHeroHP(int /*heroId*/, float /*part*/) {}
    // Records an action for the report to the server.
    virtual void AddBattleAction(Msg::PveActionType /*action*/, int /*id*/) {}
    virtual void ShowControls(bool /*isShown*/) {}  // called when the view of the field has to be free, and after that
    virtual void InitVideoHeroSkill(int /*heroId*/) {}  // called when a hero has entered the opening battle

    // ---- State of the battle

    virtual bool GetStartBattleFlag() const { return false; }  // whether the battle has begun and is not over
    virtual int GetCurrentEnergyNum() const { return 10; }
    virtual float GetEnergyTime() const { return 2; }  // seconds until the energy has grown by one point
    // Returns the waiting stack that replaces a landed one, or nothing.
    virtual Ref<BattleUnit> GetWaitUnitToBattle(const Ref<BattleUnit>& /*exitTroop*/) { return nullptr; }
};

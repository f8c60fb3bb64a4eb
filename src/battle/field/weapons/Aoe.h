#pragma once
#include <string>
#include <vector>

#include "battle/field/units/BaseUnitController.h"

namespace Ovren::GDS {
class UnitAttackConfig;
}
namespace engine {
class ParticleSystem;
}

// Where the effect of a skill stands.
enum class EffectType : int32_t {
    NA = 0,
    FollowPoint = 1,
    NoShowEffect = 2,
    FollowTarget = 3,
    FollowSelf = 4,
    FollowSelfPosition = 5,
    PointParent = 6,  // it stays at the caster's weapon; all others go where they hit
};
enum class AoeState : int32_t { NOT_STARTED = 0, IN_DELAY = 1, EFFECTIVE = 2, FINISHED = 3 };

// When an area effect hits, whom, and how hard. Templates give some of it, who casts it the rest.
struct AoeInfo {
    int actionType = 0;  // see BaseUnitController::TakeAction
    int attackType = 0;
    int attackRate = 0, MainAttribute = 0;  // of a skill: per cent of which attribute of the caster
    int Value = 0;                          // more damage
    float Delay = 0, Interval = 0;          // seconds until it hits, and until it hits again
    int Count = 0;                          // how often
    float RangeRadius = 0, RangeAngle = 0;  // the angle to each side; 0: all around
    int shape = 0;                          // 4: only those hit whom the effect itself has collected
    int effectType = 1;                     // an EffectType
    float hurtLength = 0, hurtWidth = 0;
    std::string pointName, AttackActionName;  // points of the caster: that carries it, and where a beam begins
    float destoryTime = 0;                    // seconds that it is still seen after the last hit
    float saveSkillStatusTime = 0.3f;         // seconds after that hit in which the caster does nothing else

    static constexpr const char* mConfigPath = "data/rts/aoe/";
    std::string ToString() const;  // as JSON

    BOUND_RECORD(AoeInfo)
};

// Hits everybody of the other side within an area, once or several times, and then goes. Skills and some weapons use
// it; other kinds of it show something of their own first.
class Aoe : public Component {
public:
    static constexpr int kCollected = 4;

    AoeInfo Info;
    int ID = 1;  // in FightAoe
    AttackMode attackModel = AttackMode::SkillAttack;
    bool isSkill = false;                   // otherwise it is a weapon's
    bool isDestory = true;                  // otherwise it goes back to the pool
    Handle<BaseUnitController> controller;  // who has cast it
    Vector3 targetPosition{0};
    Handle<BaseUnitController> targetUnit;               // a weapon's target
    Ref<Ovren::GDS::UnitAttackConfig> unitAttackConfig;  // a weapon's strike
    std::string actionName = "na";                       // what those do who are hit, such as "Fall"
    int actionValue = 0;                                 // and how far it throws them, in thousandths
    std::string musicName, endSoundName;                 // when it begins, and when it hits
    float musicDelay = 0;                                // of a skill

    Delegate<void(Aoe&)> OnFinish;

    void Init();
    AoeState State() const { return mState; }
    void HeroDieCancel();  // it ends at once

    // The numbers that the game has brought along for its id.
    void LoadAoeInfo();
    void SaveAoeInfo() const;

    static Vector3 RotateAround(Vector3 point, Vector3 center, Vector3 axis, float angle);

protected:
    using Units = std::vector<Handle<BaseUnitController>>;

    // Shows it. Sooner or later, AoeEffectFinishHandler follows.
    virtual void PlayEffect();
    void AoeEffectFinishHandler();                      // it hits those in its area
    void AoeEffectFinishHandler(const Units& targets);  // it hits these
    void Finish();
    void ShowAtTarget();
    void InitPsArray();
    Units FindTargets() const;  // in its circle or sector, of both sides
    bool IsEnemy(const BaseUnitController& unit) const;
    void CalDamage(BaseUnitController& unit);
    void MoveToWeapon();  // of a weapon that has just fired it

    std::vector<Handle<ParticleSystem>> psArray;  // begin anew with each hit

private:
    BOUND(Aoe)
    void TakeEffect();
    void FadeAway();
    void NotifyStatus();

    Vector3 ahead_{0, 0, 1};  // where its caster looked when he cast it
    int mEffectedCount = 0;
    AoeState mState = AoeState::IN_DELAY;
};

#pragma once
#include "battle/field/units/BaseUnitController.h"

namespace Ovren::GDS {
class UnitAttackConfig;
}
namespace engine {
class ParticleSystem;
}

// The place of a skill's visible effect.
enum class EffectType : int32_t {
    NA = 0,
    FollowPoint = 1,
    NoShowEffect = 2,
    FollowTarget = 3,
    FollowSelf = 4,
    FollowSelfPosition = 5,
    PointParent = 6,  // stays at the caster's weapon; effects of all other types are placed where they hit
};
enum class AoeState : int32_t { NOT_STARTED = 0, IN_DELAY = 1, EFFECTIVE = 2, FINISHED = 3 };

// The parameters of an area effect: when, whom and how hard it hits. Some of them are set in the effect's XML file, the
// others by the code that casts it.
struct AoeInfo {
    int actionType = 0;  // what happens to the units that are hit; only BaseUnitController::kDamages has an effect
    int attackType = 0;
    int attackRate = 0, MainAttribute = 0;  // for skills: percentage, and the caster's attribute that it applies to
    int Value = 0;                          // fixed part of the damage
    float Delay = 0, Interval = 0;          // seconds until the first hit, and between hits
    int Count = 0;                          // number of hits; without an interval always one
    float RangeRadius = 0, RangeAngle = 0;  // radius, and angle to each side in degrees (0: all around)
    // 4 (Aoe::kCollected): the effect hits only units that it has collected itself. Any other value: it hits the
    // enemies in a circle or sector.
    int shape = 0;
    int effectType = 1;  // place of the visible effect, an EffectType
    float hurtLength = 0, hurtWidth = 0;
    // Names of points on the caster: `pointName` carries the effect, and a beam begins at `AttackActionName`.
    std::string pointName, AttackActionName;
    float destoryTime = 0;             // seconds for which the effect stays visible after the last hit
    float saveSkillStatusTime = 0.3f;  // seconds after the last hit until the caster can act again; at most destoryTime

    static constexpr const char* mConfigPath = "data/rts/aoe/";
    std::string ToString() const;  // returns the parameters as JSON

    BOUND_RECORD(AoeInfo)
};

// Hits all enemies within an area, once or several times, and then disappears. Skills and some weapons use it. It is
// also the base class of area effects that first show something else, such as a projectile.
class Aoe : public Component {
public:
    static constexpr int kCollected = 4;

    AoeInfo Info;
    int ID = 1;  // id of the effect's row in FightAoe
    AttackMode attackModel = AttackMode::SkillAttack;
    bool isSkill = false;                   // true: belongs to a skill; false: to a weapon
    bool isDestory = true;                  // true: is destroyed at the end; false: returns to the pool
    Handle<BaseUnitController> controller;  // the unit that casts the skill or fires the weapon
    Vector3 targetPosition{0};
    Handle<BaseUnitController> targetUnit;               // the target of a weapon; nothing for a skill
    Ref<Ovren::GDS::UnitAttackConfig> unitAttackConfig;  // the table row of a weapon's strike; nothing for a skill
    std::string actionName = "na";                       // animation of the units that are hit, such as "Fall"
    int actionValue = 0;  // distance by which `actionName` throws the units, in thousandths of a world unit
    std::string musicName, endSoundName;  // sound at the beginning; sound of each hit
    float musicDelay = 0;                 // seconds until `musicName` is played; only for a hero's skill

    Delegate<void(Aoe&)> OnFinish;

    void Init();
    AoeState State() const { return mState; }
    void HeroDieCancel();  // ends the effect at once, because the caster has died

    // Load and save `Info` in the packaged file for this ID.
    void LoadAoeInfo();
    void SaveAoeInfo() const;

    static Vector3 RotateAround(Vector3 point, Vector3 center, Vector3 axis, float angle);

protected:
    using Units = std::vector<Handle<BaseUnitController>>;

    // Shows the effect, and calls AoeEffectFinishHandler at the moment when the effect hits.
    virtual void PlayEffect();
    void AoeEffectFinishHandler();                      // hits the enemies in the effect's area
    void AoeEffectFinishHandler(const Units& targets);  // hits the enemies among `targets`
    void Finish();
    void ShowAtTarget();
    void InitPsArray();
    Units FindTargets() const;  // units of both sides in the effect's circle or sector
    bool IsEnemy(const BaseUnitController& unit) const;
    void CalDamage(BaseUnitController& unit);
    void MoveToWeapon();  // moves the effect to the weapon that has been fired, unless it is attached there

    std::vector<Handle<ParticleSystem>> psArray;  // particles that restart with each hit

private:
    BOUND(Aoe)
    void TakeEffect();
    void FadeAway();
    void NotifyStatus();

    Vector3 ahead_{0, 0, 1};  // direction of the caster at the time of the cast
    int mEffectedCount = 0;
    AoeState mState = AoeState::IN_DELAY;
};

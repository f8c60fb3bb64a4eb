#pragma once
#include "battle/field/units/BaseUnitController.h"

enum class WeaponType : int32_t { Melee = 1, Remote = 2, Range = 3 };  // it hits at once, shoots, hits an area

// What a unit strikes with: how strong, how far, how often, and what is seen of it.
class BaseWeapon : public Object {
public:
    // Of the kind that the tables name; a plain one for a kind that it does not know.
    static Ref<BaseWeapon> Create(int weaponType, BaseUnitController& unit);
    explicit BaseWeapon(BaseUnitController& unit) : unit(unit) {}

    // The second of each pair is with buffs.
    float attackDamage = 0, attackDamageModifier = 0;
    float attackInterval = 0, attackIntervalModifier = 0;  // milliseconds
    float attackRange = 0, attacRangeModify = 0;           // from the unit's middle
    static constexpr float kSight = 50;
    float lookRange = kSight;
    float attackSpeed = 1;                // how fast it strikes
    float critDam = 0;                    // what a hero's critical hits add, as a share
    float hurtRudius = 0, hurtAngle = 0;  // of the area that it hits; the angle to each side, 0: all around
    float hurtLength = 0, hurtWidth = 0;
    int attackType = 0;
    void RangeSpheres(SceneObject& owner);  // builds those that the unit lacks
    void CheckSpheres();                    // after a change of the ranges

    // How far it is from being able to hit him; 0 or less: it can. Some strikes reach farther.
    float GetTargetDistance(Vector3 target, Vector3 self, float radius, float more = 0) const;
    float GetTargetDistance(const BaseUnitController& target, float more = 0) const;
    bool InRange(const BaseUnitController& target) const { return GetTargetDistance(target) <= 0; }

    bool IsBuildAttack() const;                                     // enough time has passed since it struck last
    bool CanMove() const;                                           // its unit has a target that it cannot reach
    bool IsAttack() const { return IsBuildAttack() || CanMove(); }  // its unit may do something
    void UpdateLastAttackTime() { lastAttackTime = Clock::GameTime(); }
    void StarAttackUnit(BaseUnitController& target, std::string_view attackName);

protected:
    using Strike = Ref<Ovren::GDS::UnitAttackConfig>;
    // Lets something fly or flash that will hit the target.
    virtual void PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay);

    BaseUnitController& unit;  // which has this
    float damageValue = 0;     // of one hit

private:
    void PlayPrepareEffect(BaseUnitController& target, const Strike& strike, float delay, float soundDelay);

    double lastAttackTime = 0;  // game time
};

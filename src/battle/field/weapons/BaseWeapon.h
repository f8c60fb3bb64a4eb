#pragma once
#include "battle/field/units/BaseUnitController.h"

enum class WeaponType : int32_t { Melee = 1, Remote = 2, Range = 3 };  // hits at once; shoots; hits an area

// A unit's weapon, with its damage, range and interval, and the effects of its strikes.
class BaseWeapon : public Object {
public:
    // Creates the weapon for a WeaponType; for Melee and for unknown types, a BaseWeapon.
    static Ref<BaseWeapon> Create(int weaponType, BaseUnitController& unit);
    explicit BaseWeapon(BaseUnitController& unit) : unit(unit) {}

    // Damage of an attack, without and with buffs.
    float attackDamage = 0, attackDamageModifier = 0;
    float attackInterval = 0, attackIntervalModifier = 0;  // milliseconds between two attacks, without and with buffs
    float attackRange = 0, attacRangeModify = 0;           // range from the unit's middle, without and with buffs
    static constexpr float kSight = 50;
    float lookRange = kSight;
    float attackSpeed = 1;                // speed of the attack animation; 1 is the usual speed
    float critDam = 0;                    // extra damage of a hero's critical hits, as a share
    float hurtRudius = 0, hurtAngle = 0;  // area that a strike hits: radius, and the angle to each side (0: all around)
    float hurtLength = 0, hurtWidth = 0;
    int attackType = 0;
    // Creates the trigger spheres for the attack and the sight, if the unit lacks them.
    void RangeSpheres(SceneObject& owner);
    void CheckSpheres();  // fits the trigger spheres to the weapon's current ranges

    // Returns how far the target is beyond the weapon's range; 0 or less means that the target is in range. `more`:
    // additional range of a strike.
    float GetTargetDistance(Vector3 target, Vector3 self, float radius, float more = 0) const;
    float GetTargetDistance(const BaseUnitController& target, float more = 0) const;
    bool InRange(const BaseUnitController& target) const { return GetTargetDistance(target) <= 0; }

    bool IsBuildAttack() const;  // whether enough time has passed since the last attack
    bool CanMove() const;        // whether the unit has a target that is out of range
    bool IsAttack() const { return IsBuildAttack() || CanMove(); }  // whether the unit may attack or move
    void UpdateLastAttackTime() { lastAttackTime = Clock::GameTime(); }
    void StarAttackUnit(BaseUnitController& target, std::string_view attackName);

protected:
    using Strike = Ref<Ovren::GDS::UnitAttackConfig>;
    // Shows the effect of a strike, such as a flash or a shot. The effect deals the damage.
    virtual void PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay);

    BaseUnitController& unit;  // the unit that owns this weapon
    float damageValue = 0;     // damage of one strike of the current attack

private:
    void PlayPrepareEffect(BaseUnitController& target, const Strike& strike, float delay, float soundDelay);

    double lastAttackTime = 0;  // game time of the last attack
};

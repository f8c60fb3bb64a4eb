#pragma once
#include "battle/field/units/BaseUnitController.h"

enum class WeaponType : int32_t { Melee = 1, Remote = 2, Range = 3 };  // hits at once; shoots; hits an area

// What a unit strikes with: how strong, how far, how often, and what is seen of it.
class BaseWeapon : public Object {
public:
    // Creates the weapon for a type in the tables; an unknown type gets a plain weapon.
    static Ref<BaseWeapon> Create(int weaponType, BaseUnitController& unit);
    explicit BaseWeapon(BaseUnitController& unit) : unit(unit) {}

    // The second of each pair is with buffs.
    float attackDamage = 0, attackDamageModifier = 0;
    float attackInterval = 0, attackIntervalModifier = 0;  // milliseconds
    float attackRange = 0, attacRangeModify = 0;           // measured from the unit's middle
    static constexpr float kSight = 50;
    float lookRange = kSight;
    float attackSpeed = 1;                // speed of the attack animation
    float critDam = 0;                    // extra damage of a hero's critical hits, as a share
    float hurtRudius = 0, hurtAngle = 0;  // the area that it hits; the angle to each side, 0: all around
    float hurtLength = 0, hurtWidth = 0;
    int attackType = 0;
    void RangeSpheres(SceneObject& owner);  // creates the spheres that the unit lacks
    void CheckSpheres();                    // updates the spheres when a range has changed

    // Distance that is missing until the weapon reaches the target; 0 or less: it reaches. `more`: extra range of a
    // strike.
    float GetTargetDistance(Vector3 target, Vector3 self, float radius, float more = 0) const;
    float GetTargetDistance(const BaseUnitController& target, float more = 0) const;
    bool InRange(const BaseUnitController& target) const { return GetTargetDistance(target) <= 0; }

    bool IsBuildAttack() const;                                     // the attack interval is over
    bool CanMove() const;                                           // the unit has a target out of range
    bool IsAttack() const { return IsBuildAttack() || CanMove(); }  // the unit may attack or move
    void UpdateLastAttackTime() { lastAttackTime = Clock::GameTime(); }
    void StarAttackUnit(BaseUnitController& target, std::string_view attackName);

protected:
    using Strike = Ref<Ovren::GDS::UnitAttackConfig>;
    // Lets something fly or flash that will hit the target.
    virtual void PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay);

    BaseUnitController& unit;  // the unit that owns this weapon
    float damageValue = 0;     // damage of one hit

private:
    void PlayPrepareEffect(BaseUnitController& target, const Strike& strike, float delay, float soundDelay);

    double lastAttackTime = 0;  // game time
};

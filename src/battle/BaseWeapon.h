#pragma once
#include <string>

#include "battle/BaseUnitController.h"

// What a unit strikes with: how strong, how far, how often, and what is seen of it.
class BaseWeapon : public Object {
public:
    explicit BaseWeapon(Handle<BaseUnitController> unit) : unit(std::move(unit)) {}

    float attackDamage = 0, attackDamageModifier = 0;      // the second one with buffs, here and below
    float attackInterval = 0, attackIntervalModifier = 0;  // milliseconds
    float attackRange = 0, attacRangeModify = 0;           // from its own middle
    float lookRange = 50;
    float critDam = 0;  // what a hero's critical hits add, as a share

    // How far it is from being able to hit him; 0 or less: it can. Some strikes reach farther.
    float GetTargetDistance(const BaseUnitController& target, float more = 0) const;
    bool InRange(const BaseUnitController& target) const { return GetTargetDistance(target) <= 0; }

protected:
    Handle<BaseUnitController> unit;
};

/*
 * Runs a pooled effect from the start of its delay to its return. Init stores the strike and hides
 * the object, and a timer then calls StartShowEffect, which goes on to HandleShow or gives the
 * effect back. A subclass that overrides HandleShow has to call NotifyCalDamage for the hit and
 * RecycleEffect at the end.
 */
#include "battle/field/weapons/BaseWeaponEffect.h"

#include "battle/field/units/BaseUnitController.h"
#include "core/AudioManager.h"
#include "core/OvrenObjectPool.h"
#include "gds/UnitAttackConfig.h"

BIND(BaseWeaponEffect, showEffectTime)

void BaseWeaponEffect::Init(Strike strike, float delay) {
    strike_ = std::move(strike);
    Owner().SetActive(false);
    CallAfter(delay, &BaseWeaponEffect::StartShowEffect);
}

void BaseWeaponEffect::InitPrepareMusic(Strike strike, float delay, float soundDelay) {
    // Init has to store the strike first, because the sound's timer reads it.
    Init(std::move(strike), delay);
    CallAfter(soundDelay, &BaseWeaponEffect::PlayPrepareMusic);
}

bool BaseWeaponEffect::AreBothLive() const {
    return strike_.SelfUnit && strike_.SelfUnit->IsLive() && strike_.TargetUnit && strike_.TargetUnit->IsLive();
}

// If either unit has died during the delay, the effect returns to the pool without dealing damage.
void BaseWeaponEffect::StartShowEffect() { AreBothLive() ? HandleShow() : RecycleEffect(); }

void BaseWeaponEffect::PlayPrepareMusic() {
    if (AreBothLive()) AudioManager::PlayShot(strike_.AttackConfig->GetFireSFX(), strike_.SelfUnit->Owner().Position());
}

// Doesn't check the attacker, so call it only while SelfUnit exists.
void BaseWeaponEffect::PlayAttackMusic() const {
    AudioManager::PlayShot(strike_.AttackConfig->GetFlightSFX(), strike_.SelfUnit->Owner().Position());
}

SceneObject &BaseWeaponEffect::AttackPoint() const {
    const auto point = strike_.SelfUnit->GetAttackPointGoForName(strike_.AttackConfig->GetAttackPoint());
    return point ? *point : strike_.SelfUnit->Owner();
}

// Deals the damage. The attacker or the target may have been removed while the shot was on its way.
void BaseWeaponEffect::NotifyCalDamage() {
    const auto &[attacker, target, config, damage, attackType] = strike_;
    // The two units are checked separately, so a shot still hurts its target after the attacker is
    // gone.
    if (attacker) attacker->AttackUnit(damage);
    if (target)
        target->Damage({.damage = damage,
                        .attackType = attackType,
                        .attacker = attacker,
                        .effect = config->GetDamageEffect(),
                        .sound = config->GetHitSFX()});
}

void BaseWeaponEffect::RecycleEffect() { OvrenObjectPool::Recycle(this); }

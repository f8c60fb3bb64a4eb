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

void BaseWeaponEffect::StartShowEffect() {
    const auto &[attacker, target, config, damage, attackType] = strike_;
    if (attacker && attacker->IsLive() && target && target->IsLive())
        HandleShow();
    else
        RecycleEffect();
}

void BaseWeaponEffect::PlayPrepareMusic(float delay) {
    CallAfter(delay, [this] {
        if (strike_.attacker && strike_.attacker->IsLive() && strike_.target && strike_.target->IsLive())
            AudioManager::PlayPVEFXSound(strike_.config->GetFireSFX(), strike_.attacker->Owner().Position());
    });
}

void BaseWeaponEffect::PlayAttackMusic() const {
    AudioManager::PlayPVEFXSound(strike_.config->GetFlightSFX(), strike_.attacker->Owner().Position());
}

SceneObject &BaseWeaponEffect::AttackPoint() const {
    const auto point = strike_.attacker->GetAttackPointGoForName(strike_.config->GetAttackPoint());
    return point ? *point : strike_.attacker->Owner();
}

// Both may have gone while it was on its way.
void BaseWeaponEffect::NotifyCalDamage() {
    const auto &[attacker, target, config, damage, attackType] = strike_;
    if (attacker) attacker->AttackUnit(damage);
    if (target)
        target->Damage({.damage = damage,
                        .attackType = attackType,
                        .attacker = attacker,
                        .effect = config->GetDamageEffect(),
                        .sound = config->GetHitSFX()});
}

void BaseWeaponEffect::RecycleEffect() { OvrenObjectPool::Recycle(this); }

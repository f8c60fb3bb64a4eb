/*
 * Takes a hit through to its end. Damage shows it, works out what defence, critical hits and troop
 * match-ups make of it, lets the shields absorb their part, lowers health by the rest and calls
 * Die once none is left. The shields in tempBuffShield serve both the absorbing and the bar, and a
 * broken one ends its buff. AttackUnit goes the other way and gives health back to the one that
 * struck.
 */
#include "battle/field/BaseUnitController.h"
#include "battle/field/BaseWeapon.h"
#include "battle/field/BattleNames.h"
#include "battle/field/Buff.h"
#include "battle/field/DamageEffect.h"
#include "battle/field/HpController.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/Dice.h"
#include "engine/physics/Collider.h"
#include "gds/Army.h"
#include "gds/FightBuff.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"

void BaseUnitController::Damage(const Hit& hit) {
    if (!IsLive()) return;  // a shot that was still on its way
    ShowHit(hit);
    const float damage = CalculateDamage(hit);
    // Asked before health drops, since afterwards the unit would no longer look unhurt. One that
    // has healed back to full counts as unhurt again.
    if (health >= maxHealth && hit.attacker) FirstDamage(*hit.attacker);
    health -= AbsorbWithShields(damage);
    passiveSkillManager->DamageNotify(hit.mode);

    RefreshHealthBar();
    if (hpController && !isHero && !isBase) hpController->ShowForAWhile();
    if (!IsLive()) Die();
}

void BaseUnitController::Die() {
    // A heavy hit leaves health below zero, so it is set to 0 before the listeners of OnDie look
    // at it.
    health = 0;
    if (hpController) hpController->PlayHideTween();
    Body().SetEnabled(false);
    OnDie(*this);
}

void BaseUnitController::ShowHit(const Hit& hit) {
    // Without an effect the sound is left out too.
    if (!BattleNames::IsGiven(hit.effect)) return;
    SceneObject& place = GetDamagePoint();
    if (const auto effect = OvrenObjectPool::Spawn<DamageEffect>(hit.effect, AssetManager::Damage_Effect_Path, &place))
        effect->PlayeEffect();
    AudioManager::PlayPVEFXSound(hit.sound, place.Position());
}

// ---- How much it hurts ----

float BaseUnitController::GetDamageVal(float attackDamage) const {
    // Defence weakens strong hits less than weak ones: against a defence of 100, a hit of 100
    // leaves 50 and one of 300 leaves 225. The test keeps a sum of zero or less out of the
    // division.
    const float both = defenseModifyValue + attackDamage;
    return both > 0 ? attackDamage * attackDamage / both : 0;
}

float BaseUnitController::CalculateDamage(const Hit& hit) const {
    float damage = GetDamageVal(hit.damage);
    if (hit.attacker && hit.attacker->isHero) {
        damage = GetCritDamage(damage, *hit.attacker);
    } else if (hit.attacker && !isHero) {
        // Some troops are made against others.
        const auto troop = ArmyManager::Instance()->GetDataByID(id);
        const auto attacker = ArmyManager::Instance()->GetDataByID(hit.attacker->id);
        if (troop && attacker) damage *= ChapterModel::GetPVEDamageRatio(attacker->GetSkill_1(), troop->GetArmyType());
    }
    return damage / static_cast<float>(std::max(injuryReduction, 0) / 100 + 1);
}

float BaseUnitController::GetCritDamage(float baseDam, const BaseUnitController& attacker) const {
    const auto config = ServerConfigManager::Instance();
    int chance = config->GetBasicCrit(), extra = 0;
    for (const auto& [buff, instances] : attacker.buffDict) {
        const auto row = FightBuffManager::Instance()->GetDataByID(buff);
        chance += row->GetBuffCrit();
        extra += static_cast<int>(attacker.GetAttribute(row->GetMainAttribute())) * (row->GetExtraDam() / 100);
    }
    // The bonus is a factor on top of the whole: a basic 50 and a critDam of 0.25 make 1.75, so
    // 200 becomes 350. What the buffs add comes afterwards and is not multiplied.
    if (Dice::Roll(1, 99) < chance)
        baseDam *= static_cast<float>(config->GetBasicCritDam()) / 100 + attacker.weapon->critDam + 1;
    return baseDam + static_cast<float>(extra);
}

// The oldest shield takes the damage first. Returns what is left for the unit itself.
float BaseUnitController::AbsorbWithShields(float damage) {
    std::vector<int> broken;
    for (const auto& [buff, strength] : tempBuffShield) {
        // With shields of 30 and 50, a damage of 60 breaks the first, leaves 20 of the second and
        // returns 0.
        const float absorbed = std::min(strength, damage);
        damage -= absorbed;
        if (absorbed >= strength) broken.push_back(buff);
        tempBuffShield[buff] = strength - absorbed;
    }
    // Broken shields go after the loop, so that nothing is removed from the map while it is being
    // walked.
    for (const int buff : broken) {
        const auto instances = buffDict.find(buff);
        tempBuffShield.Remove(buff);
        if (instances != buffDict.end()) instances->second.front()->NotifyBuffFinish();
    }
    return damage;
}

void BaseUnitController::RefreshHealthBar() {
    if (isHero && group == OvrenRTSManager::Attack_Group) RTSManager->UpdateHeroHP(GetHealthRatio(), id);
    if (!hpController) return;
    float left = 0, whole = 0;
    // All shields share one bar: 30 left of 50 and 20 left of 50 show as half.
    for (const auto& [buff, strength] : tempBuffShield) {
        left += strength;
        whole += static_cast<float>(FightBuffManager::Instance()->GetDataByID(buff)->GetShield());
    }
    hpController->UpdateHpVal(GetHealthRatio());
    hpController->UpdateShield(whole > 0 ? left / whole : 0);
}

void BaseUnitController::AttackUnit(float damage) {
    if (!IsLive() || lifeStealRate < 1) return;
    health = std::min(health + damage * static_cast<float>(lifeStealRate / 100 + 1), maxHealth);
    RefreshHealthBar();
}

/*
 * Carries an area effect from its start to its removal. Init sets a timer for TakeEffect, which
 * calls the virtual PlayEffect; once that has shown what it wants, AoeEffectFinishHandler deals
 * the damage, counts the hit and, after the last one, sets the timers that free the caster and
 * remove the effect. The fields that describe the effect and its caster must be filled in before
 * Init.
 */
#include "battle/field/Aoe.h"

#include <glm/geometric.hpp>

#include "battle/field/BaseWeapon.h"
#include "battle/field/BattleNames.h"
#include "core/AudioManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenUtils.h"
#include "engine/physics/Physics.h"
#include "engine/render/ParticleSystem.h"
#include "gds/UnitAttackConfig.h"

BIND(AoeInfo, actionType, attackRate, MainAttribute, Value, Delay, Interval, Count, RangeRadius, RangeAngle, shape,
     effectType, destoryTime, saveSkillStatusTime)
BIND(Aoe, Info, isSkill, isDestory, psArray)

void Aoe::Init() {
    // An effect from the pool may still have the count of its last use.
    mEffectedCount = 0;
    if (isSkill && controller->isHero) {
        CallAfter(musicDelay, [this] { AudioManager::PlayPVEFXSound(musicName, targetPosition); });
        controller->SkillStatus = true;
        controller->PlaySkillAnimator();
        const Vector3 at = controller->Owner().Position();
        // The place is taken at the hero's own height, so that he turns without tilting. Nearer
        // than 0.1 there is no useful direction to look in.
        if (const Vector3 to(targetPosition.x, at.y, targetPosition.z); glm::distance(at, to) > 0.1f)
            controller->Owner().LookAt(to);
    }
    if (Info.Interval > 0)
        CallEvery(Info.Interval, &Aoe::TakeEffect, Info.Delay);
    else
        CallAfter(Info.Delay, &Aoe::TakeEffect);
}

void Aoe::TakeEffect() {
    for (const auto& particles : psArray) particles->Play();
    if (!isSkill) AudioManager::PlayPVEFXSound(musicName, targetPosition);
    PlayEffect();
}

void Aoe::PlayEffect() {
    if (Info.effectType != kStays) Owner().SetPosition(targetPosition);
    Owner().SetActive(true);
    AoeEffectFinishHandler();
}

void Aoe::MoveToWeapon() {
    if (!unitAttackConfig || unitAttackConfig->GetIsOnBody() || !controller) return;
    if (const auto point = controller->GetAttackPointGoForName(unitAttackConfig->GetAttackPoint()))
        Owner().SetPosition(point->Position());
}

// ---- Hitting ----

void Aoe::AoeEffectFinishHandler() { AoeEffectFinishHandler(Info.shape == kCollected ? Units() : FindTargets()); }

void Aoe::AoeEffectFinishHandler(const Units& targets) {
    // A weapon's strike passes even with both numbers at 0, as its damage comes from the weapon.
    const bool hurts = !isSkill || Info.attackRate != 0 || Info.Value != 0;  // others only carry buffs
    // With the caster gone nobody is hurt, but the count and the ending go on, or the effect would
    // stay for good.
    if (hurts && controller)
        for (const auto& unit : targets)
            if (unit && IsEnemy(*unit)) CalDamage(*unit);
    AudioManager::PlayPVEFXSound(endSoundName, Owner().Position());

    // One that does not repeat has done its work, whatever its count says.
    if (++mEffectedCount < Info.Count && Info.Interval > 0) return;
    // With a Count of 3 and an Interval, the first two hits have returned above and the third
    // arrives here.
    CancelCall(&Aoe::TakeEffect);
    // The smaller time frees the caster no later than the effect goes: 0.3 and 0.2 give 0.2.
    if (isSkill) CallAfter(std::min(Info.saveSkillStatusTime, Info.destoryTime), &Aoe::NotifyStatus);
    CallAfter(Info.destoryTime, &Aoe::Finish);
}

Aoe::Units Aoe::FindTargets() const {
    Units found;
    for (const auto& body : Physics::OverlapSphere(targetPosition, Info.RangeRadius, Layers::Mask("Unit"))) {
        const auto unit = body->GetComponent<BaseUnitController>();
        if (!unit) continue;
        // The distance is measured from the target position, but the angle from where the effect
        // itself stands and looks. A RangeAngle of 30 takes in 60 degrees in all.
        const Vector3 way = unit->Owner().Position() - Owner().Position();
        if (Info.RangeAngle <= 0 || AngleBetween(Owner().Forward(), way) < Info.RangeAngle) found.push_back(unit);
    }
    return found;
}

bool Aoe::IsEnemy(const BaseUnitController& unit) const {
    // Reads the caster unchecked, so callers make sure that he is there.
    return unit.group != controller->group &&
           OvrenUtils::IsAttackTargetType(unit.moveType, controller->attackTargeType);
}

void Aoe::CalDamage(BaseUnitController& unit) {
    Hit hit{.mode = isSkill ? AttackMode::SkillAttack : AttackMode::NormalAttack, .attacker = controller};
    if (isSkill) {
        const float main = controller->GetAttribute(Info.MainAttribute);
        // With a skill ratio of 0.1, an attribute of 200 and an attackRate of 150 this is 1.1 *
        // 200 * 1.5 = 330; a Value of 20 then makes it 350.
        hit.damage = (1 + BaseUnitController::GetSkillRatio(controller->attributes)) * main *
                     static_cast<float>(Info.attackRate) / 100;
    } else {
        hit.damage = controller->weapon->attackDamageModifier;
    }
    hit.damage += static_cast<float>(Info.Value);
    // The caster is told the amount before the unit's defence.
    if (!isSkill) controller->AttackUnit(hit.damage);
    if (Info.actionType == kDamages) unit.Damage(hit);
    if (BattleNames::IsGiven(actionName) && !unit.isBase)
        unit.TakeAnimator(actionName, Owner().Position(), actionDistance);
}

// ---- Ending ----

void Aoe::NotifyStatus() {
    if (controller) controller->SkillStatus = false;
}

void Aoe::Finish() {
    if (isDestory)
        Owner().Destroy();
    else
        OvrenObjectPool::Recycle(this);
}

/*
 * Runs an area effect from cast to removal. Init schedules TakeEffect after the delay, once or at
 * an interval; each run shows the effect, finds the units in range and damages the enemies among
 * them. After the last hit FadeAway schedules the end, and Finish destroys the object or returns
 * it to the pool. The caster can disappear while calls are pending, so the delayed steps check
 * controller before they use it.
 */
#include "battle/field/weapons/Aoe.h"

#include "battle/field/BattleNames.h"
#include "battle/field/PackagedRecord.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenUtils.h"
#include "engine/render/ParticleSystem.h"
#include "gds/UnitAttackConfig.h"

BIND(AoeInfo, actionType, attackRate, attackType, Count, Delay, destoryTime, effectType, hurtLength, hurtWidth,
     Interval, pointName, RangeAngle, shape, RangeRadius, saveSkillStatusTime, Value, MainAttribute, AttackActionName)
BIND(Aoe, Info, isSkill, isDestory, psArray)

namespace {

// Drops the height, so that a unit above or below the effect is judged by its direction on the
// ground alone.
float AngleOnGround(Vector3 a, Vector3 b) {
    a.y = b.y = 0;
    return AngleBetween(a, b);
}

}  // namespace

std::string AoeInfo::ToString() const { return ToJson(*this).ToIndentedText(); }
void Aoe::LoadAoeInfo() { Info = LoadPackagedRecord<AoeInfo>(ID); }
void Aoe::SaveAoeInfo() const { SavePackagedRecord(Info, ID); }

// The axis may have any length except zero, since it is normalized here.
Vector3 Aoe::RotateAround(Vector3 point, Vector3 center, Vector3 axis, float angle) {
    return center + glm::angleAxis(angle * kDegrees, glm::normalize(axis)) * (point - center);
}

// Resets the state and the hit count, because an object from the pool may still hold those of its
// last use.
void Aoe::Init() {
    mState = AoeState::IN_DELAY;
    mEffectedCount = 0;
    if (isSkill && controller->isHero) {
        CallAfter(musicDelay, [this] {
            if (controller) SkillCasting::PlaySound(*controller, musicName, targetPosition);
        });
        // Stays true until NotifyStatus clears it, either from FadeAway's timer or from
        // HeroDieCancel.
        controller->SkillStatus = true;
        controller->PlaySkillAnimator();
        controller->Face(targetPosition);
    }
    // Read after the hero has been told to face the target, and kept for FindTargets, which needs
    // the direction of the cast even if the caster turns later.
    if (controller) ahead_ = controller->GetFacing().Forward();
    if (Info.Interval > 0)
        CallEvery(Info.Interval, &Aoe::TakeEffect, Info.Delay);
    else
        CallAfter(Info.Delay, &Aoe::TakeEffect);
}

void Aoe::InitPsArray() {
    for (const auto& particles : psArray) {
        particles->Owner().SetActive(true);
        particles->Play();
    }
}

void Aoe::TakeEffect() {
    if (!controller) return Finish();  // the caster has died, and its object has been destroyed
    InitPsArray();
    mState = AoeState::EFFECTIVE;
    if (!isSkill) AudioManager::PlayShot(musicName, targetPosition);
    PlayEffect();
}

void Aoe::PlayEffect() {
    ShowAtTarget();
    AoeEffectFinishHandler();
}

// A PointParent effect keeps its own position; the others are moved to the target before they are
// shown.
void Aoe::ShowAtTarget() {
    if (Info.effectType != static_cast<int>(EffectType::PointParent)) Owner().SetPosition(targetPosition);
    Owner().SetActive(true);
}

void Aoe::MoveToWeapon() {
    if (!unitAttackConfig || unitAttackConfig->GetIsOnBody() || !controller) return;
    if (const auto point = controller->GetAttackPointGoForName(unitAttackConfig->GetAttackPoint()))
        Owner().SetPosition(point->Position());
}

// ---- Hitting ----

void Aoe::AoeEffectFinishHandler() { AoeEffectFinishHandler(Info.shape == kCollected ? Units() : FindTargets()); }

// Handles one hit: damage, end sound, then the count. An empty list still counts as a hit, which
// is what the overload without arguments passes for kCollected. With a Count of 3 and an interval,
// the first two hits return early and the third goes on to FadeAway.
void Aoe::AoeEffectFinishHandler(const Units& targets) {
    // Effects of skills without `attackRate` and `Value` deal no damage, but only carry buffs.
    const bool hurts = !isSkill || Info.attackRate != 0 || Info.Value != 0;
    if (hurts && controller)
        for (const auto& unit : targets)
            if (unit && IsEnemy(*unit)) CalDamage(*unit);
    if (!isSkill)
        AudioManager::PlayShot(endSoundName, Owner().Position());
    else if (controller)
        SkillCasting::PlaySound(*controller, endSoundName, Owner().Position());

    // Without an interval, the effect hits only once, whatever `Info.Count` says.
    if (++mEffectedCount < Info.Count && Info.Interval > 0) return;
    // Stops the repeating call; otherwise it would go on hitting while the effect fades.
    CancelCall(&Aoe::TakeEffect);
    FadeAway();
}

// Returns the units of both sides in the effect's circle or sector. If the effect is attached to the caster's weapon,
// the sector starts at the caster's feet, in the direction of the cast: the weapon is high up, and may have turned
// since the cast.
Aoe::Units Aoe::FindTargets() const {
    const bool isHis = controller && Info.effectType == static_cast<int>(EffectType::PointParent);
    const Vector3 from = (isHis ? controller->Owner() : Owner()).Position(), ahead = isHis ? ahead_ : Owner().Forward();
    Units found;
    // A RangeAngle of 0 or less takes the whole circle. Otherwise it limits the angle off the
    // centre line: with 45, a unit 30 off the line is found and one 60 off is not.
    for (const auto& unit : FindUnitsAround(targetPosition, Info.RangeRadius))
        if (Info.RangeAngle <= 0 || AngleOnGround(ahead, unit->Owner().Position() - from) < Info.RangeAngle)
            found.push_back(unit);
    return found;
}

// Needs a live controller, which the hit handler checks before its loop.
bool Aoe::IsEnemy(const BaseUnitController& unit) const {
    return unit.group != controller->group &&
           OvrenUtils::IsAttackTargetType(unit.moveType, controller->attackTargeType);
}

void Aoe::CalDamage(BaseUnitController& unit) {
    Hit hit{.mode = attackModel,
            .damage = static_cast<float>(Info.Value),
            .attackType = Info.attackType,
            .attacker = controller};
    if (isSkill) {
        const float main = controller->GetAttribute(Info.MainAttribute);
        const float ratio = BaseUnitController::GetSkillRatio(controller->attributes);
        const double rate = Info.attackRate / 100.0;
        // The ratio raises only the attribute part, not Value. With Value 50, attackRate 150, a
        // main attribute of 200 and a ratio of 0.2, the damage is 50 + 1.2 * (1.5 * 200) = 410.
        hit.damage += (ratio + 1) * static_cast<float>(rate * main);
        OvrenDebug::Log(fmt::format("{} MainAttribute: {} damageRate: {}  damageRateStatic: {}  damage: {} target: {}",
                                    ID, main, rate, ratio, hit.damage, unit.Owner().Name()));
    } else {
        hit.damage += controller->weapon->attackDamageModifier;
    }
    if (!isSkill) controller->AttackUnit(hit.damage);
    unit.TakeAction(Info.actionType, hit);
    // Bases take the damage but are never given the animation.
    if (BattleNames::IsGiven(actionName) && !unit.isBase)
        unit.TakeAnimator(actionName, Owner().Position(), BattleNames::Thousandths(actionValue));
}

// ---- Ending ----

void Aoe::FadeAway() {
    if (isSkill) {
        // The status must be cleared no later than Finish, which cancels the calls still pending,
        // NotifyStatus included. A saveSkillStatusTime of 5 with a destoryTime of 2 becomes 2.
        Info.saveSkillStatusTime = std::min(Info.saveSkillStatusTime, Info.destoryTime);
        CallAfter(Info.saveSkillStatusTime, &Aoe::NotifyStatus);
    }
    CallAfter(Info.destoryTime, &Aoe::Finish);
}

// Clears the status directly, because Finish would cancel a NotifyStatus that is still waiting.
void Aoe::HeroDieCancel() {
    NotifyStatus();
    Finish();
}

void Aoe::NotifyStatus() {
    if (controller) controller->SkillStatus = false;
}

// Pending calls go first, so that none fires on an object that has been recycled. OnFinish runs
// before the object is given up, while its listeners can still read it.
void Aoe::Finish() {
    CancelAllCalls();
    OnFinish(*this);
    if (isDestory)
        Owner().Destroy();
    else
        OvrenObjectPool::Recycle(this);
}

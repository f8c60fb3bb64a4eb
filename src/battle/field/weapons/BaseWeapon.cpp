/*
 * Decides when and at what distance a unit can attack, keeps the trigger spheres of its ranges,
 * and turns an attack into delayed effects. StarAttackUnit stores the damage of one strike in
 * damageValue, then hands the strikes to PlayPrepareEffect and the virtual PlayAttackEffect. The
 * overrides take different effects from the pool: a BaseWeaponEffect that carries damageValue to
 * one target, or an Aoe that covers an area. The damage travels with these effects.
 */
#include "battle/field/weapons/BaseWeapon.h"

#include "battle/field/BattleNames.h"
#include "battle/field/units/RangeSignal.h"
#include "battle/field/weapons/Aoe.h"
#include "battle/field/weapons/BaseWeaponEffect.h"
#include "battle/passive/PassiveSkillManager.h"
#include "core/OvrenConstant.h"
#include "core/OvrenObjectPool.h"
#include "engine/physics/Collider.h"
#include "gds/UnitAttackConfig.h"

namespace {

constexpr int kIgnoredByRays = 2;  // layer of the trigger spheres, so that ray casts don't hit them

// A weapon that shoots. Its effects are attached to the unit only if the strike's table row says so; those of a
// BaseWeapon always are.
class RemoteUnitWeapon : public BaseWeapon {
public:
    using BaseWeapon::BaseWeapon;

private:
    void PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay) override {
        const auto place = strike->GetIsOnBody() ? unit.GetAttackPointGoForName(strike->GetAttackPoint()) : nullptr;
        const auto effect =
            OvrenObjectPool::Spawn<BaseWeaponEffect>(strike->GetAttackEffect(), strike->GetAttackEffectPath(), place);
        if (effect) effect->Init({&unit, &target, strike, damageValue, attackType}, delay);
    }
};

// A weapon that hits all enemies around its target, each with full damage. Strikes whose SingleWeaponType is 1 hit only
// the target.
class AoeUnitWeapon : public BaseWeapon {
public:
    using BaseWeapon::BaseWeapon;

private:
    void PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay) override {
        // The base class attaches the effect to the attack point whatever GetIsOnBody says, and
        // sends damageValue to the target alone.
        if (strike->GetSingleWeaponType() == 1) return BaseWeapon::PlayAttackEffect(target, strike, delay);
        const auto place = strike->GetIsOnBody() ? unit.GetAttackPointGoForName(strike->GetAttackPoint()) : nullptr;
        const auto area = OvrenObjectPool::Spawn<Aoe>(strike->GetAttackEffect(), strike->GetAttackEffectPath(), place);
        if (!area) return;
        // The area returns to the pool after use, so it may still hold values of an earlier
        // strike. They are replaced here, before Init starts it.
        area->Info.actionType = BaseUnitController::kDamages;
        area->Info.attackRate = area->Info.Value = 0;
        area->Info.Delay = delay;
        area->Info.Interval = 0;
        area->Info.Count = 1;
        area->Info.RangeRadius = hurtRudius;
        area->Info.RangeAngle = hurtAngle;
        area->Info.attackType = unit.attackTargeType;
        area->Info.hurtLength = hurtLength;
        area->Info.hurtWidth = hurtWidth;
        area->attackModel = AttackMode::NormalAttack;
        area->isSkill = area->isDestory = false;
        area->controller = &unit;
        area->targetUnit = &target;
        area->targetPosition = target.Owner().Position();
        area->unitAttackConfig = strike;
        area->musicName = strike->GetFlightSFX();
        area->endSoundName = strike->GetHitSFX();
        area->Init();
    }
};

}  // namespace

// The weapon keeps only a reference to the unit, so the unit has to outlive it.
Ref<BaseWeapon> BaseWeapon::Create(int weaponType, BaseUnitController& unit) {
    if (weaponType == static_cast<int>(WeaponType::Range)) return MakeRef<AoeUnitWeapon>(unit);
    if (weaponType == static_cast<int>(WeaponType::Remote)) return MakeRef<RemoteUnitWeapon>(unit);
    return MakeRef<BaseWeapon>(unit);
}

void BaseWeapon::RangeSpheres(SceneObject& owner) {
    const auto build = [&](const char* name, int type, float radius) {
        const auto sphere = SceneObject::Create(name, &owner);
        sphere->SetLayer(kIgnoredByRays);
        sphere->SetLocalScale(Vector3(radius));
        const Construction atOnce;
        const auto volume = sphere->AddComponent<SphereCollider>();
        volume->isTrigger = true;
        // With a radius of 1 the scale alone sets the size: under an unscaled owner, a scale of 12
        // gives a range of 12. CheckSpheres relies on this.
        volume->radius = 1;
        const auto signal = sphere->AddComponent<RangeSignal>();
        signal->type = type;
        signal->cont = &unit;
        return sphere;
    };
    if (!unit.attackSphere) unit.attackSphere = build("Attack Range", RangeSignal::ATTACK_RANGE_TYPE, attackRange);
    if (!unit.lookSphere) unit.lookSphere = build("Look Range", RangeSignal::LOOK_RANGE_TYPE, lookRange);
}

// RangeSpheres comes first because the handles are dereferenced below. It sizes a new attack
// sphere without buffs; the range with buffs is applied only here.
void BaseWeapon::CheckSpheres() {
    RangeSpheres(unit.Owner());
    const auto fit = [](SceneObject& sphere, float range) {
        sphere.SetLocalPosition(Vector3(0));
        sphere.SetLocalScale(Vector3(range));
    };
    fit(*unit.attackSphere, attacRangeModify);
    fit(*unit.lookSphere, lookRange);
}

// The target is reached at its edge, not at its middle. For a distance of 12, a range of 8, 1 more
// and a radius of 2, the result is 12 - 9 - 2 = 1.
float BaseWeapon::GetTargetDistance(Vector3 target, Vector3 self, float radius, float more) const {
    return glm::distance(self, target) - (attacRangeModify + more) - radius;
}

float BaseWeapon::GetTargetDistance(const BaseUnitController& target, float more) const {
    return GetTargetDistance(target.Owner().Position(), unit.Owner().Position(), target.GetModelRadius(), more);
}

bool BaseWeapon::CanMove() const { return unit.targetController && !InRange(*unit.targetController); }

// The interval is converted to seconds: 1500 allows an attack once more than 1.5 seconds have
// passed. StarAttackUnit doesn't restart this wait; UpdateLastAttackTime does.
bool BaseWeapon::IsBuildAttack() const { return Clock::GameTime() > lastAttackTime + attackIntervalModifier / 1000; }

// Starts an attack, which consists of one or several strikes. The effect of each strike begins at a set time of the
// animation.
void BaseWeapon::StarAttackUnit(BaseUnitController& target, std::string_view attackName) {
    unit.passiveSkillManager->AttackNotify();
    const auto* strikes = unit.GetAttackConfigForAttackName(attackName);
    if (!strikes) return;
    // A higher speed shortens the delays. At 30 frames a second and a combined speed of 2, frame
    // 15 comes after 15 / 60 = 0.25 seconds.
    const float framesPerSecond = OvrenConstant::TargetFrame * unit.GetAttackSpeed() * attackSpeed;
    const auto after = [&](int frames) { return static_cast<float>(frames) / framesPerSecond; };
    // The strikes share the damage equally: 90 over three strikes is 30 each.
    damageValue = attackDamageModifier / static_cast<float>(strikes->size());
    // Skips the remaining strikes if the earlier ones will probably kill the target.
    float left = target.health;
    // The loop schedules the strikes at once; only their delays spread them over time. With 50
    // health and an expected loss of 30 a strike, left goes from 50 to 20 to -10, and a third
    // strike is dropped.
    for (const Strike& strike : *strikes) {
        if (!unit.IsLive() || !unit.IsStop() || left <= 0) return;
        if (BattleNames::IsGiven(strike->GetPrepareEffectPath()))
            PlayPrepareEffect(target, strike, after(strike->GetAttackFrames()), after(strike->GetFireSFXDelay()));
        if (BattleNames::IsGiven(strike->GetAttackEffect()))
            PlayAttackEffect(target, strike, after(strike->GetBulletEffectDelay()));
        left -= target.GetDamageVal(damageValue);
    }
}

void BaseWeapon::PlayPrepareEffect(BaseUnitController& target, const Strike& strike, float delay, float soundDelay) {
    for (const std::string& name : strike->GetPrepareEffect()) {
        const auto effect = OvrenObjectPool::Spawn<BaseWeaponEffect>(name, strike->GetPrepareEffectPath());
        if (!effect) continue;
        const BaseWeaponEffect::Strike coming{&unit, &target, strike, 0, attackType};
        strike->GetFireSFX() == "na" ? effect->Init(coming, delay)
                                     : effect->InitPrepareMusic(coming, delay, soundDelay);
    }
}

void BaseWeapon::PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay) {
    const auto place = unit.GetAttackPointGoForName(strike->GetAttackPoint());
    const auto effect =
        OvrenObjectPool::Spawn<BaseWeaponEffect>(strike->GetAttackEffect(), strike->GetAttackEffectPath(), place);
    // The effect gets a copy of damageValue, so a later attack can change the field while this
    // effect is still waiting.
    if (effect) effect->Init({&unit, &target, strike, damageValue, attackType}, delay);
}

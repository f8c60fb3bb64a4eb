/*
 * Carries out an attack. Create picks the kind of weapon, and StarAttackUnit splits the damage
 * over the strikes of the named attack, turns their animation frames into seconds and spawns a
 * pooled effect for each with that delay. The kinds differ only in PlayAttackEffect: an effect
 * held at the attack point, one that may be free of the unit, or an area around the target.
 */
#include "battle/field/BaseWeapon.h"

#include <glm/geometric.hpp>

#include "battle/field/Aoe.h"
#include "battle/field/BaseWeaponEffect.h"
#include "battle/field/BattleNames.h"
#include "battle/field/PassiveSkillManager.h"
#include "core/OvrenConstant.h"
#include "core/OvrenObjectPool.h"
#include "gds/UnitAttackConfig.h"

namespace {

// Its shots fly on their own. Those of others stay with the unit.
class RemoteUnitWeapon : public BaseWeapon {
public:
    using BaseWeapon::BaseWeapon;

private:
    void PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay) override {
        // Only a strike marked as on the body starts out attached to the attack point; otherwise
        // the effect gets no parent.
        const auto place = strike->GetIsOnBody() ? unit.GetAttackPointGoForName(strike->GetAttackPoint()) : nullptr;
        const auto effect =
            OvrenObjectPool::Spawn<BaseWeaponEffect>(strike->GetAttackEffect(), strike->GetAttackEffectPath(), place);
        if (effect) effect->Init({&unit, &target, strike, damageValue}, delay);
    }
};

// Hits everybody around its target, with its whole force.
class AoeUnitWeapon : public BaseWeapon {
public:
    using BaseWeapon::BaseWeapon;

private:
    void PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay) override {
        // Strikes of this type hit a single target even from an area weapon.
        if (strike->GetSingleWeaponType() == 1) return BaseWeapon::PlayAttackEffect(target, strike, delay);
        const auto place = strike->GetIsOnBody() ? unit.GetAttackPointGoForName(strike->GetAttackPoint()) : nullptr;
        const auto area = OvrenObjectPool::Spawn<Aoe>(strike->GetAttackEffect(), strike->GetAttackEffectPath(), place);
        if (!area) return;
        // The object comes from a pool and may have served another attack, so its settings are all
        // written anew before Init. A count of 1 makes it strike once.
        area->Info.actionType = Aoe::kDamages;
        area->Info.attackRate = area->Info.Value = 0;
        area->Info.Delay = delay;
        area->Info.Interval = 0;
        area->Info.Count = 1;
        area->Info.RangeRadius = hurtRudius;
        area->Info.RangeAngle = hurtAngle;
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

// Any number other than 2 and 3 gives the plain weapon, whose effects stay with the unit.
Ref<BaseWeapon> BaseWeapon::Create(int weaponType, BaseUnitController& unit) {
    if (weaponType == 3) return MakeRef<AoeUnitWeapon>(unit);
    if (weaponType == 2) return MakeRef<RemoteUnitWeapon>(unit);
    return MakeRef<BaseWeapon>(unit);
}

void BaseWeapon::CheckSpheres() {
    // The ranges are copied into the scales, so a later change of either reaches the spheres only
    // when this runs again.
    unit.attackSphere->SetLocalScale(Vector3(attacRangeModify));
    unit.lookSphere->SetLocalScale(Vector3(lookRange));
}

// How far the target's rim lies beyond the reach; zero or less means it can be hit. With centres
// 12 apart, a range of 8 and a radius of 1.5 there are 2.5 to go, and 3 more range makes that
// -0.5.
float BaseWeapon::GetTargetDistance(const BaseUnitController& target, float more) const {
    return glm::distance(unit.Owner().Position(), target.Owner().Position()) - (attacRangeModify + more) -
           target.GetModelRadius();
}

// The interval is in milliseconds, the clock in seconds: 2000 means two seconds after the last
// attack.
bool BaseWeapon::IsReady() const { return Clock::GameTime() > lastAttackTime + attackIntervalModifier / 1000; }

// Each strike of the attack is seen and hits when the animation has come to it.
void BaseWeapon::StarAttackUnit(BaseUnitController& target, std::string_view attackName) {
    unit.passiveSkillManager->AttackNotify();
    const auto* strikes = unit.GetAttackConfigForAttackName(attackName);
    if (!strikes) return;
    // A faster animation reaches its frames sooner. At 30 frames a second and double speed, frame
    // 15 comes after 0.25 seconds.
    const float framesPerSecond = OvrenConstant::TargetFrame * unit.GetAttackSpeed() * attackSpeed;
    const auto after = [&](int frames) { return static_cast<float>(frames) / framesPerSecond; };
    // Each share meets the defence by itself, so splitting costs force: against a defence of 30,
    // one strike of 90 leaves 67.5, but three of 30 leave 15 each.
    damageValue = attackDamageModifier / static_cast<float>(strikes->size());
    // Nothing more flies than it probably takes.
    float left = target.health;
    for (const Strike& strike : *strikes) {
        // Checked before each strike, because the unit may have died or begun to move since the
        // last one.
        if (!unit.IsLive() || !unit.IsStop() || left <= 0) return;
        if (BattleNames::IsGiven(strike->GetPrepareEffectPath()))
            PlayPrepareEffect(target, strike, after(strike->GetAttackFrames()), after(strike->GetFireSFXDelay()));
        if (BattleNames::IsGiven(strike->GetAttackEffect()))
            PlayAttackEffect(target, strike, after(strike->GetBulletEffectDelay()));
        // Only an estimate, without critical hits, match-ups or shields. At 15 a strike, a target
        // with 40 health gets three and no fourth.
        left -= target.GetDamageVal(damageValue);
    }
}

void BaseWeapon::PlayPrepareEffect(BaseUnitController& target, const Strike& strike, float delay, float soundDelay) {
    for (const std::string& name : strike->GetPrepareEffect()) {
        const auto effect = OvrenObjectPool::Spawn<BaseWeaponEffect>(name, strike->GetPrepareEffectPath());
        // A missing effect does not hold up the others.
        if (!effect) continue;
        effect->Init({&unit, &target, strike}, delay);
        effect->PlayPrepareMusic(soundDelay);
    }
}

void BaseWeapon::PlayAttackEffect(BaseUnitController& target, const Strike& strike, float delay) {
    const auto place = unit.GetAttackPointGoForName(strike->GetAttackPoint());
    const auto effect =
        OvrenObjectPool::Spawn<BaseWeaponEffect>(strike->GetAttackEffect(), strike->GetAttackEffectPath(), place);
    if (effect) effect->Init({&unit, &target, strike, damageValue}, delay);
}

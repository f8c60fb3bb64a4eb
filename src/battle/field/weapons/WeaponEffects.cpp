// The kinds of effects that strikes show. The XML files of the effects refer to these classes by name.

#include "battle/field/looks/EffectParts.h"
#include "battle/field/units/BaseUnitController.h"
#include "battle/field/weapons/BaseWeaponEffect.h"
#include "battle/field/weapons/Beam.h"
#include "gds/UnitAttackConfig.h"

// A strike without a visible effect: it plays its sound and hits at once.
class NoEffectDamage : public BaseWeaponEffect {
protected:
    void HandleShow() override {
        PlayAttackMusic();
        NotifyCalDamage();
        RecycleEffect();
    }

private:
    BOUND(NoEffectDamage)
};

// Beams from the weapon to its target, which hit at once.
class RemoteLaserEffect : public BaseWeaponEffect {
protected:
    void HandleShow() override {
        for (const auto& beam : psArray) beam->Owner().SetActive(false);
        Owner().SetActive(true);
        const Vector3 end = strike_.TargetUnit->GetDamagePoint().Position();
        for (size_t i = 0; i < std::min(rootNames.size(), psArray.size()); ++i)
            if (const auto point = strike_.SelfUnit->GetAttackPointGoForName(rootNames[i]))
                ShowBeam(*psArray[i], point->Position(), point->Rotation(), angle,
                         glm::distance(point->Position(), end));
        NotifyCalDamage();
        CallAfter(showEffectTime, &RemoteLaserEffect::RecycleEffect);
    }

private:
    BOUND(RemoteLaserEffect)
    std::vector<Handle<ParticleSystem>> psArray;
    std::vector<std::string> rootNames;  // parts of the model where the beams begin
    float angle = 0;                     // degrees by which the beams are tilted
};

// LaserEffect and GunFireEffect neither show anything nor hit. They only play the weapon's sound before a strike.
class LaserEffect : public BaseWeaponEffect {
    BOUND(LaserEffect)
};
class GunFireEffect : public BaseWeaponEffect {
    BOUND(GunFireEffect)
};

// A flash at the weapon, such as that of a blade. It hits at once or a moment later.
class OnlyEffectDamage : public BaseWeaponEffect {
protected:
    void HandleShow() override {
        CallAfter(showEffectTime, &OnlyEffectDamage::RecycleEffect);
        Owner().SetParent(&AttackPoint());
        Owner().SetActive(true);
        PlayAttackMusic();
        if (delayDamage > 0)
            CallAfter(delayDamage, &OnlyEffectDamage::NotifyCalDamage);
        else
            NotifyCalDamage();
    }

private:
    BOUND(OnlyEffectDamage)
    float delayDamage = 0;  // seconds until the strike hits
};

// A shot that flies to its target and hits when it arrives.
class BulletEffect : public BaseWeaponEffect {
protected:
    void HandleShow() override {
        const Vector3 from = strike_.SelfUnit->Owner().Position(), to = strike_.TargetUnit->Owner().Position();
        const Vector3 end = strike_.TargetUnit->GetDamagePoint().Position();
        if (!strike_.AttackConfig->GetIsOnBody()) Owner().SetPosition(AttackPoint().Position());
        Owner().LookAt(end);
        Owner().SetActive(true);
        PlayAttackMusic();
        Tweener::Move(&Owner(), end, glm::distance(from, to) / bulletSpeed)
            .SetEase(Ease::Linear)
            .OnComplete(this, [this] {
                NotifyCalDamage();
                RecycleEffect();
            });
    }

private:
    BOUND(BulletEffect)
    float bulletSpeed = 100;
};

// A glow or a flash at the weapon before it strikes. It deals no damage.
class WeaponPrepareEffect : public BaseWeaponEffect {
protected:
    void HandleShow() override {
        SceneObject& point = AttackPoint();
        if (!strike_.AttackConfig->GetCoexist())
            for (SceneObject* former : point.Children())
                if (former->Name() == Owner().Name()) former->Destroy();
        if (strike_.AttackConfig->GetIsFollow())
            Owner().SetParent(&point);
        else
            Owner().SetPosition(point.Position());
        if (const auto late = GetComponent<Delay>())
            late->Init();
        else
            Owner().SetActive(true);
        if (isLookATTarget) Owner().LookAt(strike_.TargetUnit->GetDamagePoint().Position());
        CallAfter(showEffectTime, &WeaponPrepareEffect::RecycleEffect);
    }

private:
    BOUND(WeaponPrepareEffect)
    bool isLookATTarget = true;
};

BIND(OnlyEffectDamage, delayDamage)
BIND(BulletEffect, bulletSpeed)
BIND(WeaponPrepareEffect, isLookATTarget)
BIND(NoEffectDamage)
BIND(RemoteLaserEffect, psArray, rootNames, angle)
BIND(LaserEffect)
BIND(GunFireEffect)

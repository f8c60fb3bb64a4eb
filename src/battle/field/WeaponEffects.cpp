// The kinds of effects that strikes show. The templates of effects name them.
#include <glm/geometric.hpp>

#include "battle/field/BaseUnitController.h"
#include "battle/field/BaseWeaponEffect.h"
#include "engine/motion/Tweener.h"
#include "gds/UnitAttackConfig.h"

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
    float delayDamage = 0;  // seconds
};

// A shot that flies to its target and hits when it arrives.
class BulletEffect : public BaseWeaponEffect {
protected:
    void HandleShow() override {
        const Vector3 from = strike_.attacker->Owner().Position(), to = strike_.target->Owner().Position();
        const Vector3 end = strike_.target->GetDamagePoint().Position();
        if (!strike_.config->GetIsOnBody()) Owner().SetPosition(AttackPoint().Position());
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

// A glow or a flash at the weapon before it strikes.
class WeaponPrepareEffect : public BaseWeaponEffect {
protected:
    void HandleShow() override {
        SceneObject& point = AttackPoint();
        if (!strike_.config->GetCoexist())
            for (SceneObject* former : point.Children())
                if (former->Name() == Owner().Name()) former->Destroy();
        if (strike_.config->GetIsFollow())
            Owner().SetParent(&point);
        else
            Owner().SetPosition(point.Position());
        Owner().SetActive(true);
        if (isLookATTarget) Owner().LookAt(strike_.target->GetDamagePoint().Position());
        CallAfter(showEffectTime, &WeaponPrepareEffect::RecycleEffect);
    }

private:
    BOUND(WeaponPrepareEffect)
    bool isLookATTarget = true;
};

BIND(OnlyEffectDamage, delayDamage)
BIND(BulletEffect, bulletSpeed)
BIND(WeaponPrepareEffect, isLookATTarget)

// The kinds of area effects that weapons use. The XML files of the effects refer to these classes by name.

#include "battle/field/BattleNames.h"
#include "battle/field/weapons/Aoe.h"
#include "gds/UnitAttackConfig.h"

// The base class of projectiles, which explode at their destination.
class FlyingAoe : public Aoe {
protected:
    void Launch() {
        Owner().LookAt(targetPosition);
        Show(true);
        Owner().SetActive(true);
    }
    void Explode() {
        Show(false);
        Owner().SetLocalRotation(Quaternion(1, 0, 0, 0));
        AoeEffectFinishHandler();
    }

    float speed = 50;

private:
    BOUND(FlyingAoe)
    void Show(bool isFlying) {
        shell->SetActive(isFlying);
        explosion->SetActive(!isFlying);
    }

    Handle<SceneObject> shell, explosion;
};

// A projectile that flies in a straight line. Its speed can be set in the strike's row of UnitAttackConfig, unless this
// row says that the effect is attached to the unit.
class AoeBulletEffect : public FlyingAoe {
public:
    AoeBulletEffect() { speed = 100; }

protected:
    void PlayEffect() override {
        Vector3 aside(0);  // from the target's own position to its figure, which may stand beside it in a crowd
        if (unitAttackConfig && !unitAttackConfig->GetIsOnBody()) {
            MoveToWeapon();
            if (unitAttackConfig->GetBulletSpeed() > 0) speed = static_cast<float>(unitAttackConfig->GetBulletSpeed());
            if (unitAttackConfig->GetDamagePoint() != "na" && targetUnit) {
                targetPosition = targetUnit->GetDamagePoint().Position();
                if (targetUnit->figure) aside = targetUnit->figure->Position() - targetUnit->Owner().Position();
            }
        }
        Launch();
        Tweener::Move(&Owner(), targetPosition, glm::distance(Owner().Position(), targetPosition) / speed)
            .SetEase(Ease::Linear)
            .OnComplete(this, [this, aside] {
                targetPosition -= aside;  // the shot flies to the figure, but hits around the unit itself
                Explode();
            });
    }

private:
    BOUND(AoeBulletEffect)
};

// A projectile that is thrown. The farther and the slower it flies, the higher it rises.
class ParabolaEffect : public FlyingAoe {
public:
    void OnFixedStep() override {
        if (!isStart) return;
        // The flight also ends after the computed time: a fast projectile could skip the destination, and would fly on
        // for ever.
        if (glm::distance(Owner().Position(), targetPosition) < kArrived || time >= flight_) {
            isStart = false;
            Info.destoryTime = destroyTime;
            return Explode();
        }
        const float step = Clock::FixedStep();
        time += step;
        const Vector3 rise(0, verticalSpeed - kGravity * time, 0);
        Owner().SetPosition(Owner().Position() + (moveDirection * speed + rise) * step);
        SetPitch(angle * (2 * time / flight_ - 1));
    }

protected:
    void PlayEffect() override {
        MoveToWeapon();
        Launch();
        const Vector3 way = targetPosition - Owner().Position();
        flight_ = glm::length(way) / speed;
        moveDirection = flight_ > 0 ? glm::normalize(way) : way;
        verticalSpeed = flight_ / 2 * kGravity;
        angle = std::atan(verticalSpeed / speed) / kDegrees;
        SetPitch(-angle);
        time = 0;
        isStart = true;
    }

private:
    BOUND(ParabolaEffect)
    static constexpr float kGravity = 9.8f, kArrived = 0.8f;
    void SetPitch(float degrees) { Owner().SetAngles({degrees, Owner().Angles().y, Owner().Angles().z}); }

    float destroyTime = 3;  // seconds for which the explosion stays visible
    bool isStart = false;
    float time = 0, flight_ = 0, verticalSpeed = 0, angle = 0;
    Vector3 moveDirection{0};
};

// Plays an animation of the caster. Then hits the enemies in its area, but only if OnFinish, the handler of its end, is
// set.
class MultipleShotEffect : public Aoe {
protected:
    void PlayEffect() override {
        controller->TakeAnimator(animatorName);
        OnFinish ? AoeEffectFinishHandler() : Finish();
    }

private:
    BOUND(MultipleShotEffect)
    std::string animatorName;
};

// An area effect that is only visible and hits nothing.
class GorvaneAttackEffect : public Aoe {
protected:
    void PlayEffect() override {
        Owner().SetActive(true);
        CallAfter(0.7, [this] { Finish(); });
    }

private:
    BOUND(GorvaneAttackEffect)
};

// Shows its effect at the weapon, and hits the area around the target at once.
class GorvaneGround : public Aoe {
protected:
    void PlayEffect() override {
        MoveToWeapon();
        Owner().SetActive(true);
        Info.destoryTime = hideTime;
        AoeEffectFinishHandler();
    }

private:
    BOUND(GorvaneGround)
    float hideTime = 1;  // seconds for which the effect stays visible
};

BIND(FlyingAoe, speed, shell, explosion)
BIND(AoeBulletEffect)
BIND(ParabolaEffect, destroyTime)
BIND(MultipleShotEffect, animatorName)
BIND(GorvaneAttackEffect)
BIND(GorvaneGround, hideTime)

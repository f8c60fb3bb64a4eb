// The kinds of area effects that show something first. The templates of effects name them.
#include <glm/geometric.hpp>

#include "battle/field/Aoe.h"
#include "battle/field/BaseUnitController.h"
#include "engine/motion/Tweener.h"

// A shot that explodes where it arrives.
class AoeBulletEffect : public Aoe {
protected:
    void PlayEffect() override {
        MoveToWeapon();
        const Vector3 from = Owner().Position();
        Owner().LookAt(targetPosition);
        Show(true);
        Owner().SetActive(true);
        Flight(glm::distance(from, targetPosition) / speed)
            .SetEase(Ease::Linear)
            .OnComplete(this, &AoeBulletEffect::Explode);
    }
    virtual Tweener Flight(float seconds) { return Tweener::Move(&Owner(), targetPosition, seconds); }

    float speed = 50;

private:
    BOUND(AoeBulletEffect)
    void Explode() {
        Show(false);
        Owner().SetLocalRotation(Quaternion(1, 0, 0, 0));
        AoeEffectFinishHandler();
    }
    void Show(bool isFlying) {
        shell->SetActive(isFlying);
        explosion->SetActive(!isFlying);
    }

    Handle<SceneObject> shell, explosion;
};

// The same in a high arc.
class ParabolaEffect : public AoeBulletEffect {
protected:
    Tweener Flight(float seconds) override { return Tweener::Jump(&Owner(), targetPosition, height, 1, seconds); }

private:
    BOUND(ParabolaEffect)
    float height = 3;
};

BIND(AoeBulletEffect, speed, shell, explosion)
BIND(ParabolaEffect, height)

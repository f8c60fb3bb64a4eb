// The kinds of area effects in which a hero stands and shoots. The XML files of the skills' effects refer to these
// classes by name.

#include "battle/field/weapons/Aoe.h"
#include "battle/field/weapons/Beam.h"
#include "core/OvrenUtils.h"
#include "engine/render/LineRenderer.h"

// Two beams burn at the target. After about a second, the area around it is hit.
class AOE_Skill_Ostrand : public Aoe {
protected:
    void PlayEffect() override {
        psGo->SetActive(false);
        if (controller->subUnit) controller->Face(targetPosition);
        const auto left = controller->GetAttackPointGoForName("Laser_L");
        const auto right = controller->GetAttackPointGoForName("Laser_R");
        const float totalDis = glm::distance(left->Position(), targetPosition);
        ShowBeam(*fireOne, left->Position(), left->Rotation(), angle, totalDis);
        ShowBeam(*fireTwo, right->Position(), left->Rotation(), angle, totalDis);
        CallAfter(kArrives, &AOE_Skill_Ostrand::ShowEffect);
    }

private:
    BOUND(AOE_Skill_Ostrand)
    static constexpr double kArrives = 0.05, kBurns = 1.1;

    void ShowEffect() {
        psGo->SetPosition(targetPosition);
        psGo->SetActive(true);
        CallAfter(kBurns, [this] { AoeEffectFinishHandler(); });
    }

    Handle<ParticleSystem> fireOne, fireTwo;
    Handle<SceneObject> psGo;  // effect where the beams arrive
    float angle = 0;           // degrees by which the beams are tilted down
};

// The hero's turret sweeps from one side to the other. The area is hit after that.
class SkillOstrand : public Aoe {
protected:
    void PlayEffect() override {
        SceneObject& hero = controller->Owner();
        turret_ = &controller->GetFacing();
        // The turret already points at the target, so its direction is the middle of the sweep.
        Vector3 ahead = turret_->Forward();
        ahead.y = 0;
        const Quaternion facing = LookRotation(ahead);
        const float seconds = AngleBetween(hero.Forward(), ahead) / turnSpeed;
        if (turret_.Get() != &hero) Tweener::Rotate(&hero, facing, seconds);
        Tweener::Rotate(turret_, facing, seconds).OnComplete(this, &SkillOstrand::SwingOut);
    }

private:
    BOUND(SkillOstrand)

    void SwingOut() {
        gunFire->SetActive(true);
        TurnBy(-Info.RangeAngle / 2).OnComplete(this, &SkillOstrand::Sweep);
    }
    void Sweep() {
        TurnBy(Info.RangeAngle).OnComplete(this, [this] {
            gunFire->SetActive(false);
            AoeEffectFinishHandler();
        });
    }
    // Turns the turret by this angle. The duration is that of a turn from 0 degrees to the new direction.
    Tweener TurnBy(float degrees) {
        const float yaw = OvrenUtils::CaclAngle(turret_->LocalAngles().y, 0) + degrees;
        return Tweener::Rotate(turret_, Vector3(0, yaw, 0), std::max(yaw / turnSpeed, 0.f));
    }

    Handle<SceneObject> gunFire, turret_;
    float turnSpeed = 15;  // degrees a second
};

// The hero turns to the target and hits the area.
class SkillCycleStrafe : public Aoe {
protected:
    void PlayEffect() override {
        controller->Face(targetPosition);
        AoeEffectFinishHandler();
    }

private:
    BOUND(SkillCycleStrafe)
};

// A beam that follows one enemy, and hits the area around this enemy.
class AoeLaser : public Aoe {
public:
    void OnFrame() override {
        if (!controller) return;
        if (!startGo) Aim();
        if (singleTarget)
            targetPosition = singleTarget->Owner().Position() + Vector3(0, singleTarget->GetModelHeight() / 2, 0);
        line->points = {startGo->Position(), targetPosition};
        statrSpot->SetPosition(startGo->Position());
        endSpot->SetPosition(targetPosition);
    }

protected:
    void PlayEffect() override {
        ShowAtTarget();
        OnFrame();  // otherwise the beam would be seen at its last place for a frame
        AoeEffectFinishHandler();
    }

private:
    BOUND(AoeLaser)
    void Aim() {
        startGo = controller->GetAttackPointGoForName(Info.AttackActionName);
        if (!startGo) startGo = &controller->Owner();
        const Units near = FindTargets();
        const auto first = std::ranges::find_if(near, [this](const auto& unit) { return IsEnemy(*unit); });
        if (first != near.end()) singleTarget = *first;
    }

    Handle<LineRenderer> line;
    Handle<SceneObject> statrSpot, endSpot, startGo;
    Handle<BaseUnitController> singleTarget;
};

// Hits the area around the caster's current enemy, wherever the skill was aimed. Without an enemy it hits nothing.
class AOE_Empty_Target : public Aoe {
protected:
    void PlayEffect() override {
        if (!controller->targetController) return AoeEffectFinishHandler({});
        targetPosition = controller->targetController->Owner().Position();
        Owner().SetPosition(targetPosition);
        Owner().SetActive(true);
        AoeEffectFinishHandler();
    }

private:
    BOUND(AOE_Empty_Target)
};

// AOE_Empty_Target under a second name, which the XML files of the monsters' skills use.
class AOE_Skill_Chaos : public AOE_Empty_Target {
    BOUND(AOE_Skill_Chaos)
};

// An area effect that ends as soon as its caster dies.
class AOE_Skill_HeroDieCancel : public Aoe {
public:
    void OnFrame() override {
        if (!controller || !controller->IsLive()) HeroDieCancel();
    }

private:
    BOUND(AOE_Skill_HeroDieCancel)
};

BIND(AOE_Skill_Ostrand, fireOne, fireTwo, psGo, angle)
BIND(SkillOstrand, gunFire, turnSpeed)
BIND(SkillCycleStrafe)
BIND(AoeLaser, line, statrSpot, endSpot)
BIND(AOE_Empty_Target)
BIND(AOE_Skill_Chaos)
BIND(AOE_Skill_HeroDieCancel)

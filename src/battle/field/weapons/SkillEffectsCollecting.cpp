// The kinds of area effects that hit the units which touch them. The volume of such an effect is set in its XML file,
// and can have any shape.
#include "battle/field/weapons/Aoe.h"
#include "engine/physics/Collider.h"

// For a moment before each hit, collects the units that touch its volume. Then hits all enemies among the units that it
// has collected since the cast.
class SkillStorm : public Aoe {
public:
    void OnTriggerStay(Collider& other) override {
        const auto unit = inSkill ? other.GetComponent<BaseUnitController>() : nullptr;
        if (unit && std::ranges::find(li_target, unit) == li_target.end()) li_target.push_back(unit);
    }

protected:
    void PlayEffect() override {
        Owner().SetRotation(controller->Owner().Rotation());
        inSkill = true;
        CallAfter(kCollects, &SkillStorm::CloseCollect);
    }

private:
    BOUND(SkillStorm)
    static constexpr double kCollects = 0.1;

    void CloseCollect() {
        inSkill = false;
        AoeEffectFinishHandler(li_target);
    }

    bool inSkill = false;
    Units li_target;
};

// Each enemy that touches the effect during the cast is hit once, a moment later. If no enemy touches it, the area is
// hit at the end.
class Aoe_Skill_Perivan : public Aoe {
public:
    void OnCreate() override {
        OnFinish = {this, [this](Aoe&) {
                        if (li_target.empty()) AoeEffectFinishHandler();
                    }};
    }
    void OnTriggerEnter(Collider& other) override {
        const auto unit = other.GetComponent<BaseUnitController>();
        if (!unit || !controller || !controller->SkillStatus || !IsEnemy(*unit)) return;
        if (std::ranges::find(li_target, unit) != li_target.end()) return;
        li_target.push_back(unit);
        CallAfter(kBites, [this, unit] {
            if (unit && controller) CalDamage(*unit);
        });
    }

protected:
    void PlayEffect() override {
        ShowAtTarget();
        AoeEffectFinishHandler({});
    }

private:
    BOUND(Aoe_Skill_Perivan)
    static constexpr double kBites = 0.4;
    Units li_target;
};

BIND(SkillStorm)
BIND(Aoe_Skill_Perivan)

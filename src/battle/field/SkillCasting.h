#pragma once
#include "battle/field/weapons/Aoe.h"

class UnitController;
namespace Ovren::GDS {
class FightAoe;
class FightBuff;
class FightSkill;
}  // namespace Ovren::GDS

// What a skill's numbers mean. Those that are missing are 0.
struct SkillArea {
    explicit SkillArea(const Ovren::GDS::FightSkill& skill);
    bool IsEverywhere() const { return angle == 0 || WholeRadius() == 0; }  // for its buffs
    float WholeRadius() const { return std::trunc(radius); }                // as far as it really hits

    float angle = 0;  // degrees to each side
    float radius = 0;
    float reach = 0;              // how far from its caster it can be aimed
    float length = 0, width = 0;  // of a rectangle
};

// One cast, as far as it is the same for skills that somebody casts and those that fire by themselves.
struct SkillCasting {
    using Units = std::vector<Handle<BaseUnitController>>;

    const Ovren::GDS::FightSkill& skill;
    BaseUnitController& caster;
    Vector3 position;
    bool isPassive = false;  // nothing is heard of it then, and the caster goes on with what he does

    static bool HasAreaEffect(const Ovren::GDS::FightSkill& skill);

    // Where a skill goes that nobody aims: at an enemy within the distance, or else that far ahead of the caster, who
    // is then the unit. `isRotationCtrl`: he turns to a new enemy.
    struct Aim {
        Handle<BaseUnitController> unit;
        Vector3 position;
    };
    static Aim FindAim(UnitController& caster, float distance, bool isRotationCtrl);

    // Its area effects. `elsewhere` holds those that have no place of their own.
    void UseAoeList(const Handle<SceneObject>& elsewhere = nullptr) const;

    Units FindEverywhere(const Ovren::GDS::FightBuff& buff) const;  // whom else than its caster a buff is for
    // The same around a place, and within the angle from where `eye` looks.
    static Units FindAround(const Ovren::GDS::FightBuff& buff, const BaseUnitController& caster, const SceneObject& eye,
                            float angle, float radius, Vector3 center);

private:
    void HitTarget(const Ovren::GDS::FightAoe& row) const;  // for a row of which nothing is seen
    Handle<Aoe> CreateAoe(const Ovren::GDS::FightAoe& row, const Handle<SceneObject>& elsewhere) const;
    Handle<SceneObject> PlaceEffect(const Ovren::GDS::FightAoe& row, const Handle<SceneObject>& elsewhere) const;
    bool IsAtCurrentTarget() const;
};

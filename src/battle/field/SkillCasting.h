#pragma once
#include "battle/field/weapons/Aoe.h"

class UnitController;
namespace Ovren::GDS {
class FightAoe;
class FightBuff;
class FightSkill;
}  // namespace Ovren::GDS

// The range and the area of a skill. Values that the table lacks are 0.
struct SkillArea {
    explicit SkillArea(const Ovren::GDS::FightSkill& skill);
    // Returns whether the skill's buffs reach the whole field.
    bool IsEverywhere() const { return angle == 0 || WholeRadius() == 0; }
    float WholeRadius() const { return std::trunc(radius); }  // radius for buffs and hits, which ignore the fraction
    Vector3 MarkScale() const;                                // scale of the mark that shows the area on the ground

    float angle = 0;  // the skill's angle to each side, in degrees
    float radius = 0;
    float reach = 0;              // how far from the caster the skill can be aimed
    float length = 0, width = 0;  // size of the area if it is a rectangle
};

// One cast of a skill. It contains the code that is common to skills cast by the player or a boss, and skills that fire
// by themselves.
struct SkillCasting {
    using Units = std::vector<Handle<BaseUnitController>>;

    const Ovren::GDS::FightSkill& skill;
    BaseUnitController& caster;
    Vector3 position;
    // Whether the skill fires by itself. Such a skill plays no sound and doesn't interrupt the caster.
    bool isPassive = false;

    static bool HasAreaEffect(const Ovren::GDS::FightSkill& skill);
    // Returns whether the caster is one of the player's units or a boss.
    static bool StandsOut(const BaseUnitController& caster);
    // Plays a sound of a skill. Those of the player's heroes stand out from those of the enemy.
    static void PlaySound(const BaseUnitController& caster, std::string_view sound, Vector3 position);

    // The target of a skill, and the place where the skill is cast.
    struct Aim {
        Handle<BaseUnitController> unit;
        Vector3 position;
    };
    // Chooses the target of a skill that the player doesn't aim: the caster's current enemy or another one within
    // `distance`. If there is none, `unit` is the caster, and `position` lies `distance` ahead. With `isRotationCtrl`
    // the caster turns to the enemy.
    static Aim FindAim(UnitController& caster, float distance, bool isRotationCtrl);

    // Starts the skill's area effects. `elsewhere` becomes the parent of effects whose table row names no place.
    void UseAoeList(const Handle<SceneObject>& elsewhere = nullptr) const;

    // Returns the units on the whole field that get the buff, except the caster. If the skill is cast at the caster's
    // current target, no other enemy gets the buff.
    Units FindEverywhere(const Ovren::GDS::FightBuff& buff) const;
    // Returns the units that get the buff, are at most `radius` from `center`, and lie within `angle` of the direction
    // in which `eye` looks.
    static Units FindAround(const Ovren::GDS::FightBuff& buff, const BaseUnitController& caster, const SceneObject& eye,
                            float angle, float radius, Vector3 center);

private:
    // Hits the caster's current target with an area effect that has no visible effect. Does nothing unless the skill is
    // cast at that target.
    void HitTarget(const Ovren::GDS::FightAoe& row) const;
    Handle<Aoe> CreateAoe(const Ovren::GDS::FightAoe& row, const Handle<SceneObject>& elsewhere) const;
    Handle<SceneObject> PlaceEffect(const Ovren::GDS::FightAoe& row, const Handle<SceneObject>& elsewhere) const;
    bool IsAtCurrentTarget() const;
};

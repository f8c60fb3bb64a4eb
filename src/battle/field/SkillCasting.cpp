/*
 * Finds what a cast skill reaches and sets off its area effects. FindAim yields a unit and a place
 * for a skill that isn't aimed by hand. UseAoeList walks the skill's rows of FightAoe: a row
 * without an effect name can only strike the caster's current target, while the others go through
 * PlaceEffect and CreateAoe, which put an effect into the scene and fill its Aoe before Init is
 * called. FindEverywhere and FindAround pick the units for a buff but don't apply it. A casting
 * refers to its skill and caster, so both must outlive it.
 */
#include "battle/field/SkillCasting.h"

#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/units/UnitAction.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "gds/FightAoe.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"

SkillArea::SkillArea(const Ovren::GDS::FightSkill& skill) {
    std::vector<int32_t> values = skill.GetSkillValue();
    // Pads a short list with zeros and drops surplus values, so that the five reads below stay
    // within the list.
    values.resize(5);
    angle = static_cast<float>(values[0]);
    radius = BattleNames::Thousandths(values[1]);
    reach = BattleNames::Thousandths(values[2]);
    length = BattleNames::Thousandths(values[3]);
    width = BattleNames::Thousandths(values[4]);
}

Vector3 SkillArea::MarkScale() const {
    // Both sides must be positive to make a rectangle: length 6 and width 2 give (2, 1, 6), but
    // with width 0 a radius of 4.5 gives (4.5, 1, 4.5). The mark keeps the fraction that
    // WholeRadius cuts off.
    const bool isRectangle = length > 0 && width > 0;
    return isRectangle ? Vector3(width, 1, length) : Vector3(radius, 1, radius);
}

bool SkillCasting::HasAreaEffect(const Ovren::GDS::FightSkill& skill) {
    // Only the first id decides, so a list of {0, 7} counts as having no area effect. The test for
    // an empty list must come first, because front() needs an element.
    return !skill.GetAoeList().empty() && skill.GetAoeList().front() >= 1;
}

bool SkillCasting::StandsOut(const BaseUnitController& caster) {
    const auto unit = dynamic_cast<const UnitController*>(&caster);
    // The cast gives null for a caster that is no UnitController; such a caster stands out only
    // through its group.
    return caster.group == caster.RTSManager->Attack_Group || (unit && unit->isBoss);
}

void SkillCasting::PlaySound(const BaseUnitController& caster, std::string_view sound, Vector3 position) {
    constexpr float kEnemy = 0.6f;  // volume of a common enemy's skill
    // Decibels by which each repetition makes a skill that stands out softer. Such a skill rests for about 15 seconds,
    // in which it recovers by a third.
    constexpr double kWear = 4;
    const bool standsOut = StandsOut(caster);
    AudioManager::PlayFXSound({.soundName = sound,
                               .soundPath = AssetManager::PVE_Sound_Path,
                               .position = position,
                               .volume = standsOut ? 1 : kEnemy,
                               .wearsOff = true,
                               .wear = standsOut ? kWear : AudioEntity::kWear});
}

bool SkillCasting::IsAtCurrentTarget() const {
    return skill.GetTriggerType() == static_cast<int>(SkillTriggerType::ActiveCurrentTarget);
}

// Prefers the caster's current enemy, if it is near enough, to all other enemies.
SkillCasting::Aim SkillCasting::FindAim(UnitController& caster, float distance, bool isRotationCtrl) {
    const Vector3 here = caster.Owner().Position();
    if (const auto target = caster.targetController) {
        const Vector3 there = target->Owner().Position(), way = there - here;
        // Height is ignored, and the weapon's modifier and the target's radius shorten the way.
        // With a gap of 12, a modifier of 1 and a radius of 1.5, 9.5 remains, which is within a
        // distance of 10.
        if (std::hypot(way.x, way.z) - caster.weapon->attacRangeModify - target->GetModelRadius() <= distance) {
            if (isRotationCtrl) caster.Face(there);
            return {target, there};
        }
    }
    if (const auto enemy = caster.unitAction->FindEnemyByDistance(distance)) {
        // Without isRotationCtrl the enemy is merely returned, and the caster keeps its old target
        // and direction.
        if (isRotationCtrl) {
            caster.SetTarget(enemy);
            caster.Face(enemy->Owner().Position());
        }
        return {enemy, enemy->Owner().Position()};
    }
    // Without an enemy, the skill is aimed ahead: for the player's heroes, the direction from the scene's origin to the
    // caster leads towards the enemy's side.
    const Vector3 away(here.x, 0, here.z);
    // A caster at (3, 2, 4) with distance 10 aims at (9, 2, 12). At the origin there is no
    // direction, and normalizing a zero vector would give NaN, so the place is then the caster's
    // own.
    return {&caster, away == Vector3(0) ? here : here + glm::normalize(away) * distance};
}

// ---- Areas ----

void SkillCasting::UseAoeList(const Handle<SceneObject>& elsewhere) const {
    for (const int32_t id : skill.GetAoeList()) {
        const auto row = FightAoeManager::Instance()->GetDataByID(id);
        if (!row) continue;
        // An id without a row has been skipped by now. Init must come last, since CreateAoe first
        // has to hand over the values of the row.
        if (!BattleNames::IsGiven(row->GetEffectsName()))
            HitTarget(*row);
        else if (const auto aoe = CreateAoe(*row, elsewhere))
            aoe->Init();
    }
}

void SkillCasting::HitTarget(const Ovren::GDS::FightAoe& row) const {
    if (!IsAtCurrentTarget() || !caster.targetController) return;
    // The rate is a percentage of the weapon's damage, and the row's value is added on top: rate
    // 150, damage 40 and value 25 make 85.
    const auto share = static_cast<float>(row.GetAttackRate() / 100.0 * caster.weapon->attackDamage);
    caster.targetController->TakeAction(row.GetActionType(), {.mode = AttackMode::SkillAttack,
                                                              .damage = share + static_cast<float>(row.GetValue()),
                                                              .attackType = row.GetAttackType(),
                                                              .attacker = &caster,
                                                              .effect = "Hit_Shatter",
                                                              .sound = "battle_hurt"});
}

Handle<SceneObject> SkillCasting::PlaceEffect(const Ovren::GDS::FightAoe& row,
                                              const Handle<SceneObject>& elsewhere) const {
    const auto create = [&](const Handle<SceneObject>& parent, std::optional<Vector3> place = {}) {
        const auto effect = BattleNames::Create(row.GetEffectsName(), AssetManager::Skill_PATH, parent);
        if (effect && place) effect->SetPosition(*place);
        return effect;
    };
    const auto side = caster.Owner().Parent();
    // This may be null. FollowPoint then doesn't move its holder, and PointParent passes on no
    // parent.
    const auto point = caster.GetAttackPointGoForName(row.GetAttackActionName());
    const auto type = static_cast<EffectType>(row.GetEffectType());
    if (type == EffectType::FollowPoint) {
        // On the body, the holder shares the caster's parent; otherwise it has no parent and is
        // moved once to the attack point, without being attached to it.
        const auto holder = SceneObject::Create(std::to_string(row.GetID()), row.GetIsOnBody() ? side : nullptr);
        if (!row.GetIsOnBody() && point) holder->SetPosition(point->Position());
        return create(holder);
    }
    if (type == EffectType::PointParent) return create(point);
    if (type == EffectType::FollowTarget) return create(nullptr, position);
    if (type == EffectType::FollowSelfPosition) return create(side, caster.Owner().Position());
    if (row.GetEffectsName() == "AOE_eff_Empty") return create(&caster.Owner());
    // Only type NA uses `elsewhere`. Any type left over here, and NA without `elsewhere`, puts the
    // effect at the place of the cast, beside the caster in the hierarchy.
    return type == EffectType::NA && elsewhere ? create(elsewhere) : create(side, position);
}

Handle<Aoe> SkillCasting::CreateAoe(const Ovren::GDS::FightAoe& row, const Handle<SceneObject>& elsewhere) const {
    const auto effect = PlaceEffect(row, elsewhere);
    const auto aoe = effect ? effect->GetComponent<Aoe>() : nullptr;
    if (!aoe) return nullptr;
    AoeInfo& info = aoe->Info;
    // A point named in the effect's own info overrides the parent that PlaceEffect chose.
    if (const auto point = info.pointName.empty() ? nullptr : caster.GetAttackPointGoForName(info.pointName))
        effect->SetParent(point);
    // Range and size come from the skill, not from the row, so all area effects of one cast share
    // them.
    const SkillArea area(skill);
    info.actionType = row.GetActionType();
    info.attackType = row.GetAttackType();
    info.attackRate = row.GetAttackRate();
    info.Value = row.GetValue();
    info.Delay = BattleNames::Thousandths(row.GetDelay());
    info.Interval = BattleNames::Thousandths(row.GetInterval());
    info.Count = row.GetCount();
    info.effectType = row.GetEffectType();
    info.RangeRadius = area.WholeRadius();
    info.RangeAngle = area.angle;
    aoe->ID = row.GetID();
    aoe->controller = &caster;
    aoe->targetPosition = position;
    aoe->actionName = row.GetActionName();
    aoe->actionValue = row.GetActionValue();
    // A passive skill stops here: shape, rectangle, sounds and the isSkill mark stay as the effect
    // brought them.
    if (isPassive) return aoe;

    OvrenDebug::Log(fmt::format("UseAoe: {}     {}   {}", row.GetEffectsName(), AssetManager::Skill_PATH,
                                row.GetAttackActionName()));
    info.shape = skill.GetShape();
    info.MainAttribute = row.GetMainAttribute();
    info.hurtLength = area.length;
    info.hurtWidth = area.width;
    info.AttackActionName = row.GetAttackActionName();
    aoe->musicName = row.GetFireSFX();
    aoe->musicDelay = BattleNames::Thousandths(row.GetFireSFXDelay());
    aoe->endSoundName = row.GetHitSFX();
    aoe->isSkill = true;
    return aoe;
}

// ---- Buffs ----

SkillCasting::Units SkillCasting::FindEverywhere(const Ovren::GDS::FightBuff& buff) const {
    const RTSUnitManager& units = *caster.RTSManager->GetUnitManager();
    Units found;
    for (const auto& unit : units.GetGroupUnitList(caster.group)) {
        if (!unit || unit.Get() == &caster) continue;
        // One condition covers both flags, so a unit of the caster's team is added once even if
        // both are set.
        if (buff.GetTargetOwn() || (buff.GetTargetTeam() && unit->team == caster.team)) found.push_back(unit);
    }
    if (!buff.GetTargetEnemy()) return found;
    if (IsAtCurrentTarget())
        found.push_back(caster.targetController);
    else
        std::ranges::copy(units.GetOtherGroupUnitList(caster.group), std::back_inserter(found));
    // The current target may be null, and so may entries of the copied list. Units of the caster's
    // own group were already checked above, which is why the early return can skip this.
    std::erase_if(found, [](const auto& unit) { return !unit; });
    return found;
}

SkillCasting::Units SkillCasting::FindAround(const Ovren::GDS::FightBuff& buff, const BaseUnitController& caster,
                                             const SceneObject& eye, float angle, float radius, Vector3 center) {
    Units found;
    for (const auto& unit : FindUnitsAround(center, radius)) {
        // The bound is exclusive and counts to each side: with 45, a unit at 44 degrees is in and
        // one at 45 is out.
        if (AngleBetween(eye.Forward(), unit->Owner().Position() - eye.Position()) >= angle) continue;
        const bool isFriend = unit->group == caster.group;
        if (buff.GetTargetTeam() && isFriend && unit->team == caster.team && unit.Get() != &caster)
            found.push_back(unit);
        // Unlike in FindEverywhere, the caster itself can be among the units here, if the buff
        // targets its own group.
        if (isFriend ? buff.GetTargetOwn() : buff.GetTargetEnemy()) found.push_back(unit);
    }
    return found;
}

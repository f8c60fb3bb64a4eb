#include "battle/field/Aoe.h"
#include "battle/field/BaseWeapon.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/PassiveSkillManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitController.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/physics/Physics.h"
#include "gds/FightAoe.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"

namespace {

constexpr int kAtCurrentTarget = 16;  // such a skill works on whom its caster fights, wherever it is aimed

// Where the effect of an area stands.
enum class Placing { World = 0, Body = 1, Aimed = 3, AtCaster = 5, OnPoint = 6 };

// What a skill's values mean. Those that are missing are 0.
struct Area {
    explicit Area(const Ovren::GDS::FightSkill& skill) {
        const auto& values = skill.GetSkillValue();
        if (!values.empty()) angle = static_cast<float>(values[0]);
        if (values.size() > 1) radius = static_cast<float>(values[1] / 1000);
    }
    float angle = 0, radius = 0;
};

}  // namespace

void OvrenRTSManager::UseSkill(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position) {
    if (battle && caster.group == Attack_Group) battle->AddBattleAction(Msg::PveActionType::Skill, skill.GetID());
    caster.passiveSkillManager->UseSkillNotify();
    UseAoeList(skill, caster, position, Casting::Active);
    UseBuffList(skill, caster, position);
    AudioManager::PlayPVEFXSound(skill.GetAudio(), position);
}

void OvrenRTSManager::UsePassiveSkill(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster,
                                      Vector3 position) {
    caster.passiveSkillManager->UseSkillNotify();
    UseAoeList(skill, caster, position, Casting::Passive);
    UseBuffList(skill, caster, position);
}

// ---- Areas ----

void OvrenRTSManager::UseAoeList(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position,
                                 Casting casting) {
    const Area area(skill);
    for (const int32_t id : skill.GetAoeList()) {
        const auto row = FightAoeManager::Instance()->GetDataByID(id);
        if (!row) continue;
        if (!BattleNames::IsGiven(row->GetEffectsName())) {
            // Nothing is seen of it: it simply hits.
            if (skill.GetTriggerType() == kAtCurrentTarget && caster.targetController &&
                row->GetActionType() == Aoe::kDamages)
                caster.targetController->Damage(
                    {.mode = AttackMode::SkillAttack,
                     .damage = caster.weapon->attackDamage * static_cast<float>(row->GetAttackRate()) / 100 +
                               static_cast<float>(row->GetValue()),
                     .attacker = &caster});
            continue;
        }
        const auto aoe = PlaceAoe(*row, caster, position);
        if (!aoe) continue;
        aoe->Info.actionType = row->GetActionType();
        aoe->Info.attackRate = row->GetAttackRate();
        aoe->Info.MainAttribute = row->GetMainAttribute();
        aoe->Info.Value = row->GetValue();
        aoe->Info.Delay = static_cast<float>(row->GetDelay()) / 1000;
        aoe->Info.Interval = static_cast<float>(row->GetInterval()) / 1000;
        aoe->Info.Count = row->GetCount();
        aoe->Info.shape = skill.GetShape();
        aoe->Info.effectType = row->GetEffectType();
        aoe->Info.RangeRadius = area.radius;
        aoe->Info.RangeAngle = area.angle;
        aoe->isSkill = casting == Casting::Active;
        aoe->controller = &caster;
        aoe->targetPosition = position;
        aoe->actionName = row->GetActionName();
        aoe->actionDistance = static_cast<float>(row->GetActionValue()) / 1000;
        aoe->musicName = row->GetFireSFX();
        aoe->musicDelay = static_cast<float>(row->GetFireSFXDelay()) / 1000;
        aoe->endSoundName = row->GetHitSFX();
        aoe->Init();
    }
}

Handle<Aoe> OvrenRTSManager::PlaceAoe(const Ovren::GDS::FightAoe& row, BaseUnitController& caster,
                                      Vector3 position) const {
    const auto placing = static_cast<Placing>(row.GetEffectType());
    const auto point = caster.GetAttackPointGoForName(row.GetAttackActionName());
    Handle<SceneObject> parent;
    if (placing == Placing::OnPoint) parent = point;
    if (placing == Placing::AtCaster || (placing == Placing::Body && row.GetIsOnBody()))
        parent = caster.Owner().Parent();
    const auto effect = BattleNames::Create(row.GetEffectsName(), AssetManager::Skill_PATH, parent);
    if (!effect) return nullptr;
    if (placing == Placing::AtCaster)
        effect->SetPosition(caster.Owner().Position());
    else if (placing == Placing::Body && point)
        effect->SetPosition(point->Position());
    else if (placing != Placing::OnPoint && placing != Placing::World)
        effect->SetPosition(position);
    return effect->GetOrAddComponent<Aoe>();
}

// ---- Buffs ----

void OvrenRTSManager::UseBuffList(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position) {
    for (const int32_t id : skill.GetBuffList()) {
        const auto buff = FightBuffManager::Instance()->GetDataByID(id);
        if (!buff) continue;
        caster.CallAfter(buff->GetSFXDelay() / 1000.0, [buff, place = caster.Owner().Position()] {
            AudioManager::PlayPVEFXSound(buff->GetSFX(), place);
        });
        if (buff->GetTargetSelf()) caster.AddBuff(id);
        for (const auto& unit : FindUnitsForBuff(skill, *buff, caster, position)) unit->AddBuff(id);
    }
}

// Without an area it reaches the whole field.
std::vector<Handle<BaseUnitController>> OvrenRTSManager::FindUnitsForBuff(const Ovren::GDS::FightSkill& skill,
                                                                          const Ovren::GDS::FightBuff& buff,
                                                                          const BaseUnitController& caster,
                                                                          Vector3 position) const {
    const Area area(skill);
    if (skill.GetTriggerType() == kAtCurrentTarget && buff.GetTargetEnemy() && caster.targetController)
        return {caster.targetController};

    std::vector<Handle<BaseUnitController>> found;
    const auto look = [&](const Handle<BaseUnitController>& unit) {
        if (!unit || !unit->IsLive() || unit->isBase) return;
        const bool isFriend = unit->group == caster.group, isItself = unit.Get() == &caster;
        const bool isMeant = !isFriend  ? buff.GetTargetEnemy()
                             : isItself ? buff.GetTargetOwn() && !buff.GetTargetSelf()
                                        : buff.GetTargetOwn() || (buff.GetTargetTeam() && unit->id == caster.id);
        if (isMeant) found.push_back(unit);
    };
    if (area.angle > 0 && area.radius > 0) {
        for (const auto& body : Physics::OverlapSphere(position, area.radius, Layers::Mask("Unit")))
            look(body->GetComponent<BaseUnitController>());
    } else {
        for (const auto& unit : unitManager->AttackUnitList()) look(unit);
        for (const auto& unit : unitManager->DefenderUnitList()) look(unit);
    }
    return found;
}

/*
 * Carries out a cast skill: the cast is reported to the battle and the caster's passive skills,
 * then the area effects run, then the buffs, and the sound comes last. SkillCasting does the work
 * of area effects, target search and sound, built anew from skill, caster and position for each
 * use. What outlasts the cast here is the place and time of the latest skill of a player's hero.
 */
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/units/Buff.h"
#include "battle/field/units/UnitController.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "hero/roster/HeroRegalia.h"

void OvrenRTSManager::UseSkill(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position) {
    if (battle) battle->AddBattleAction(Msg::PveActionType::Skill, skill.GetID());
    caster.passiveSkillManager->UseSkillNotify();
    if (caster.isHero && caster.group == Attack_Group) {
        skillPlace = position.x;
        // HoldForSkill compares this with holdTime, so each new cast allows one more hold. With a
        // hold at 12 s and a cast at 12.5 s, hits before 13 s are too early; one at 13.2 s holds,
        // and later hits of that cast don't.
        skillTime = Clock::GameTime();
        if (const auto light = BattleNames::Create("Cast_Burst", AssetManager::Art_ModelEffect_Path)) {
            light->SetPosition(caster.FigurePosition());
            light->DestroyAfter(1);
            const auto regalia = caster.Owner().GetComponentInChildren<HeroRegalia>();
            const bool hasEmblem = regalia && regalia->ShowEmblem(*light->FindInside("emblem"));
            // A hero without regalia, or whose ShowEmblem returns false, gets the burst without
            // the sign.
            light->FindInside("sign")->SetActive(hasEmblem);
        }
        if (const auto hero = Cast<UnitController>(Handle(&caster))) hero->Call("_strikes");
    }
    UseAoeList(skill, caster, position);
    UseBuffList(skill, caster, position);
    // Leaves before SilenceShots too, so a skill without a sound doesn't mute the shots.
    if (skill.GetAudio() == "na") return;
    SkillCasting::PlaySound(caster, skill.GetAudio(), position);
    // The blow follows within 0.7 seconds. Those of heroes and bosses strike into a silence.
    SkillCasting::StandsOut(caster) ? AudioManager::SilenceShots(/*seconds=*/0.7) : AudioManager::SilenceShots();
}

void OvrenRTSManager::UseAoeList(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position) {
    SkillCasting{skill, caster, position}.UseAoeList(defaultEffPoint);
}

void OvrenRTSManager::UseBuffList(const Ovren::GDS::FightSkill& skill, BaseUnitController& caster, Vector3 position) {
    const SkillArea area(skill);
    for (const int32_t id : skill.GetBuffList()) {
        const auto buff = FightBuffManager::Instance()->GetDataByID(id);
        // An id without a table row is skipped; the other buffs still apply.
        if (!buff) continue;
        OvrenDebug::Log(fmt::format("UseBuff: {}     {}", buff->GetEffectName(), buff->GetAttackActionName()));
        if (BattleNames::IsGiven(buff->GetSFX()))
            if (const auto sound = OvrenObjectPool::Spawn<BuffSound>("BuffSound", AssetManager::NewPrefab_Path))
                sound->InitSound(buff->GetSFX(), BattleNames::Thousandths(buff->GetSFXDelay()),
                                 caster.Owner().Position());
        // Comes in addition to the search below, whatever the skill's area is.
        if (buff->GetTargetSelf()) caster.AddBuff(id, &caster);
        if (area.IsEverywhere())
            for (const auto& unit : SkillCasting{skill, caster, position}.FindEverywhere(*buff))
                unit->AddBuff(id, &caster);
        else
            for (const auto& unit : FilterUnitForDistance(*buff, caster, area.angle, area.WholeRadius(), position))
                if (!unit->isBase) unit->AddBuff(id, &caster);
    }
}

// The result can contain bases; UseBuffList leaves them out itself.
std::vector<Handle<BaseUnitController>> OvrenRTSManager::FilterUnitForDistance(const Ovren::GDS::FightBuff& buff,
                                                                               const BaseUnitController& caster,
                                                                               float angle, float radius,
                                                                               Vector3 position) const {
    return SkillCasting::FindAround(buff, caster, Owner(), angle, radius, position);
}

/*
 * Turns one hero's skill into something the player can touch, drag and drop in the opening battle.
 * InitSkill fills the slot, and EnableBtn then creates two marks at the hero and lets touches
 * through. From there a touch shows the marks, a drag moves the area's mark, and lifting the
 * finger passes that mark's place to VideoBattle, which does the casting. InitSkill has to come
 * first, since the marks are built from the skill and the unit that skillItem holds. A cast
 * switches the slot off, so the next one needs another EnableBtn.
 */
#include "battle/opening/VideoSkill.h"

#include "battle/field/OvrenRTSManager.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/units/UnitController.h"
#include "battle/opening/VideoBattle.h"
#include "battle/screen/FieldPointer.h"
#include "battle/screen/SkillItem.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"

BIND(VideoSkill, skillItem, heroIcon)

namespace {

constexpr int kSkillWithLargeMark = 22300;

// Without an area, only the first buff decides: if it goes to the caster itself, there is nothing
// to aim at. A buff id without a table row still counts as aimable.
bool HasSomethingToAimAt(const Ovren::GDS::FightSkill& skill) {
    if (SkillCasting::HasAreaEffect(skill)) return true;
    if (skill.GetBuffList().empty() || skill.GetBuffList().front() < 1) return false;
    const auto buff = FightBuffManager::Instance()->GetDataByID(skill.GetBuffList().front());
    return !buff || !buff->GetTargetSelf();
}

}  // namespace

void VideoSkill::InitSkill(int hero, const Handle<OvrenRTSManager>& manager) {
    heroId = hero;
    const auto row = HeroNewManager::Instance()->GetDataByID(hero);
    heroIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row->GetIcon(), AssetManager::Atlas_Hero));
    skillItem->RTSManager = manager;
    skillItem->NormalGameSpeed = BattlePace::Normal;
    skillItem->SlowGameSpeed = BattlePace::Slow;
    skillItem->InitSkill(hero);
}

void VideoSkill::EnableBtn(Vector3 target, bool isMarked) {
    isEnabled_ = true;
    InitDragSkillEffect(target, isMarked);
}

void VideoSkill::InitDragSkillEffect(Vector3 target, bool isMarked) {
    const auto& skill = *skillItem->FightSkill();
    SceneObject& hero = skillItem->CurController()->Owner();
    const SkillArea area(skill);
    dragTarget_icon = FieldPointer::CreateMark(FieldPointer::kReachMark, &hero);
    dragTarget_icon->SetLocalPosition({0, FieldPointer::kMarkHeight, 0});
    // The reach counts from the hero outwards, so the scale is twice that: a reach of 6 gives 12.
    dragTarget_icon->SetLocalScale({2 * area.reach, 1, 2 * area.reach});

    drag_icon = FieldPointer::CreateMark(skill.GetShapeResourcesId(), &hero);
    drag_icon->SetLocalScale(area.MarkScale() / (skill.GetID() == kSkillWithLargeMark ? 3.f : 1.f));
    MoveMark(target);
    dragTarget_icon->SetActive(false);
    drag_icon->SetActive(isMarked && HasSomethingToAimAt(skill));
}

void VideoSkill::OnClickDown() {
    skillItem->CurController()->ShowFresnelMat(Color(), 1);
    for (const auto& mark : {dragTarget_icon, drag_icon})
        mark->SetActive(HasSomethingToAimAt(*skillItem->FightSkill()));
    AudioManager::PlaySfx("skill_aims");
}

void VideoSkill::OnDrag(const PointerEvent& event) { MoveMark(FieldPointer::GetHitPosition(event.position)); }

// Keeps only x and z of the touched point, so the mark stays at one height on uneven ground.
void VideoSkill::MoveMark(Vector3 ground) { drag_icon->SetPosition({ground.x, FieldPointer::kMarkHeight, ground.z}); }

// The time for free casts can end while the player aims.
void VideoSkill::OnDisable() {
    // The marks don't exist before the first EnableBtn, but the component can be disabled earlier.
    for (const auto& mark : {dragTarget_icon, drag_icon})
        if (mark) mark->SetActive(false);
    if (const auto& hero = skillItem->CurController()) hero->RemoveFresnelMat();
}

void VideoSkill::ClickSkill() {
    isEnabled_ = false;
    // A touch without a drag hasn't moved the mark, so the skill is dropped where the mark already
    // lay.
    const Vector3 dropped = drag_icon->Position();
    OnDisable();
    if (const auto screen = Cast<VideoBattle>(skillItem->RTSManager->GetBattleObject()))
        screen->ClickUseSkill(*this, dropped);
}

#include "battle/opening/VideoSkill.h"

#include "battle/field/OvrenRTSManager.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/units/UnitController.h"
#include "battle/opening/VideoBattle.h"
#include "battle/screen/FieldPointer.h"
#include "battle/screen/SkillItem.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"

BIND(VideoSkill, skillItem, heroIcon)

namespace {

constexpr int kSkillWithLargeMark = 22300;
constexpr Vector3 kOutOfSight{-100};
constexpr float kFingerMarkHeight = 2;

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

void VideoSkill::EnableBtn() {
    isEnabled_ = true;
    InitDragSkillEffect();
}

void VideoSkill::InitDragSkillEffect() {
    const auto& skill = *skillItem->FightSkill();
    SceneObject& hero = skillItem->CurController()->Owner();
    const SkillArea area(skill);
    dragTarget_icon = FieldPointer::CreateMark(FieldPointer::kReachMark, &hero);
    dragTarget_icon->SetLocalPosition({0, FieldPointer::kMarkHeight, 0});
    dragTarget_icon->SetLocalScale({area.reach, 1, area.reach});

    const bool isRectangle = area.length > 0 && area.width > 0;
    const Vector2 size = (isRectangle ? Vector2(area.width, area.length) : Vector2(area.radius)) /
                         (skill.GetID() == kSkillWithLargeMark ? 6.f : 2.f);
    drag_icon = FieldPointer::CreateMark(skill.GetShapeResourcesId(), &hero);
    drag_icon->SetLocalScale({size.x, 1, size.y});
    drag_icon->SetPosition(kOutOfSight);
    for (const auto& mark : {dragTarget_icon, drag_icon}) mark->SetActive(HasSomethingToAimAt(skill));
}

void VideoSkill::OnClickDown() { skillItem->CurController()->ShowFresnelMat(Color(), 1); }

void VideoSkill::OnDrag(const PointerEvent& event) {
    const Vector3 ground = FieldPointer::GetHitPosition(event.position);
    drag_icon->SetPosition({ground.x, kFingerMarkHeight, ground.z});
}

void VideoSkill::ClickSkill() {
    isEnabled_ = false;
    for (const auto& mark : {dragTarget_icon, drag_icon}) mark->SetActive(false);
    skillItem->CurController()->RemoveFresnelMat();
    if (const auto screen = Cast<VideoBattle>(skillItem->RTSManager->GetBattleObject())) screen->ClickUseSkill();
}

/*
 * Runs one hero's skill slot from its setup to the cast. InitSkill ties the slot to a hero and a
 * skill, and needs RTSManager to be set before. From then on, OnFrame empties the cooldown image
 * and afterwards compares the energy with the cost, as long as energyNumFlag is set. Taps and
 * drags both end in Cast, which takes the energy, restarts the cooldown and hands the skill to
 * RTSManager. The messages about aiming freeze and resume the slot in between.
 */
#include "battle/screen/SkillItem.h"

#include "battle/field/BattleHeroes.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/units/UnitAction.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "battle/screen/UseSkill.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "gds/FightSkill.h"
#include "hero/roster/HeroData.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "ui/windows/UIManager.h"

BIND(SkillItem, dragIcon, cooldownImage, cost, skillCostGo, effectSkillGo, useSkill, clickBtn, dragCancle, HpSlider,
     costObj, cost1)

namespace {

constexpr int kAtEnemy = 1;          // FightSkill's SkillDirection for skills that are cast at an enemy
constexpr float kSlotSlides = 0.5f;  // seconds in which the skill slides into its place on the hero's card

}  // namespace

void SkillItem::OnCreate() {
    // This message only lets OnFrame check again; the amount of energy is read there.
    OvrenEventManager::RegisterMessage(EventName::Update_EnergyNum, this, &SkillItem::ReceiveEnergyNum);
    OvrenEventManager::RegisterMessage(EventName::Start_DragSkill, this, &SkillItem::FreezeSkill);
    OvrenEventManager::RegisterMessage(EventName::End_DragSkill, this, &SkillItem::ResumeSkill);
}

void SkillItem::InitSkill(int uid) {
    fightSkill = FightSkillManager::Instance()->GetDataByID(FindHero(uid)->GetActionSkillId());
    controller = RTSManager->GetHeroControllerForId(uid);
    Owner().SetActive(fightSkill != nullptr);
    if (!fightSkill) return;
    if (dragCancle) dragCancle->SetActive(false);
    dragIcon->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(fightSkill->GetFightIcon(), AssetManager::Atlas_Battle_Icon));
    ShowCost();
    ShowLost(false);
    if (HpSlider) HpSlider->SetFillAmount(1);
    skillCostGo->SetActive(fightSkill->GetUseCost() != 0);
    Tweener::MoveLocalY(&Owner(), 0, kSlotSlides);
    if (useSkill) {
        // UseSkill reads the skill and the hero through this pointer, and casts through it.
        useSkill->GetSkillItem = this;
        useSkill->dragCancle = dragCancle;
    }
    cooldownImage->SetFillAmount(0);
    // The slot begins disabled. With the flag set, OnFrame enables it as soon as the battle runs
    // and the energy suffices.
    DoNotUseSkill();
    energyNumFlag = true;
}

void SkillItem::ShowCost() {
    for (const auto& text : {cost, cost1})
        if (text) text->SetText(std::to_string(fightSkill->GetUseCost()));
}

void SkillItem::ShowLost(bool isLost) {
    if (costObj) costObj->SetActive(isLost);
}

// Also false without a controller, so callers need no check of their own before they use it.
bool SkillItem::IsHeroLive() const { return controller && controller->IsLive(); }

bool SkillItem::IsClickSkill(int triggerType) { return triggerType != static_cast<int>(SkillTriggerType::Aimed); }

// ---- Whether the skill can be cast ----

// Counts the cooldown down, even while the skill is frozen. After the cooldown, enables the skill if there is enough
// energy.
void SkillItem::OnFrame() {
    const auto screen = fightSkill && RTSManager ? RTSManager->GetBattleObject() : nullptr;
    // A skill with a cost below 1 is left alone here: this method neither counts its cooldown down
    // nor enables it.
    if (!screen || !screen->GetStartBattleFlag() || fightSkill->GetUseCost() < 1) return;
    // The image itself stores the cooldown, as the share that is left, from 1 down to 0. With a
    // cooldown of 8 seconds, a frame of 0.04 seconds takes away 0.005. A cooldown of 0 empties the
    // image at once, which also avoids a division by zero.
    if (const float left = cooldownImage->FillAmount(); left > 0) {
        const float rest = BattleNames::Thousandths(fightSkill->GetSkillCd());
        cooldownImage->SetFillAmount(rest > 0 ? left - Clock::DeltaTime() / rest : 0);
    } else if (energyNumFlag) {
        // Enables the skill if there is enough energy. Disables it if the hero has fallen, because the end of the
        // aiming has enabled the skills of all heroes.
        SetUsable(IsHeroLive() && screen->GetCurrentEnergyNum() >= fightSkill->GetUseCost());
    }
}

void SkillItem::SetUsable(bool isUsable) {
    // OnFrame calls this in each frame, so isAnnounced_ keeps the signal from being repeated.
    // Disabling the skill doesn't touch it, because the exchange runs only if `isUsable` is true.
    if (isUsable && !std::exchange(isAnnounced_, true)) {
        AudioManager::SilenceShots();  // the signal invites the player to act, and must be heard in any melee
        AudioManager::PlayFrequent("skill_ready");
    }
    effectSkillGo->SetActive(isUsable);
    clickBtn->SetInteractable(isUsable);
    if (!useSkill) return;
    useSkill->IsEnoughEnergy = isUsable;
    isUsable ? useSkill->CanUse() : useSkill->CanNotUse();
}

void SkillItem::VideoUseSkill() {
    cooldownImage->Owner().SetActive(false);
    CanUseSkill();
}

void SkillItem::ReceiveEnergyNum() {
    if (IsHeroLive()) energyNumFlag = true;
}

void SkillItem::FreezeSkill(const Value& skillId) {
    if (!fightSkill) return;
    if (useSkill && !IsHeroLive()) useSkill->NotityHeroDie();
    // If skill 7 is aimed, the slot with skill 7 keeps its button and its UseSkill, while a slot
    // with skill 9 loses both.
    if (skillId.IsNothing() || skillId.As<int>() != fightSkill->GetID()) {
        if (useSkill) useSkill->SetEnabled(false);
        clickBtn->SetInteractable(false);
    }
    if (skillId.IsNothing()) DoNotUseSkill();
    // Stops the check for the aimed skill too, so that OnFrame can't switch it during the gesture.
    energyNumFlag = false;
}

void SkillItem::ResumeSkill() {
    // IsEnoughEnergy stays as it was, and UseSkill checks it before it casts on a tap.
    if (useSkill) useSkill->SetEnabled(true);
    clickBtn->SetInteractable(true);
    energyNumFlag = true;
}

void SkillItem::HeroDie() {
    if (useSkill) useSkill->NotityHeroDie();
    effectSkillGo->SetActive(false);
    Owner().SetActive(false);
    ShowLost(fightSkill != nullptr);
}

void SkillItem::OnPointerClick(const PointerEvent&) {
    if (!energyNumFlag || !IsHeroLive()) return;
    const bool isResting = cooldownImage->FillAmount() > 0;  // a skill that still cools down isn't refused for its cost
    // The cast to void gives both branches the same type, since RefuseTap returns nothing.
    isResting ? void(AudioManager::PlaySfx(AudioManager::BtnGraySound)) : RefuseTap(skillCostGo);
}

void SkillItem::RefuseTap(const Handle<SceneObject>& cost) {
    constexpr float kSize = 1.35f, kTime = 0.1f;
    AudioManager::PlaySfx(AudioManager::BtnGraySound);
    // Two loops of 0.1 seconds enlarge the cost to 1.35 and bring it back. A second tap during the
    // jump is left out: a tween that began at 1.2 would also return to 1.2, and the cost would
    // stay too large.
    if (cost->LocalScale().x == 1) Tweener::Scale(cost, kSize, kTime).SetLoops(2, LoopKind::Yoyo);
}

// ---- Casting ----

Handle<BaseUnitController> SkillItem::GetUseSkillPosition(const Ovren::GDS::FightSkill& skill, Vector3& position,
                                                          bool isRotationCtrl) const {
    position = controller ? controller->Owner().Position() : Vector3(0);
    if (!controller || !SkillCasting::HasAreaEffect(skill)) return controller;
    // This comes before the check of the direction, because with `isRotationCtrl` the search also
    // turns the hero. UseSkill passes false while the player aims, so the preview leaves the hero
    // as he stands.
    const auto aim = SkillCasting::FindAim(*controller, SkillArea(skill).WholeRadius(), isRotationCtrl);
    if (skill.GetSkillDirection() != kAtEnemy) return controller;
    position = aim.position;
    // Nothing if no enemy was found; ClickUseSkill then shows a notice.
    return aim.unit;
}

void SkillItem::ClickUseSkill() {
    if (controller && !controller->IsLive()) return;
    Vector3 position;
    // The target is sought before Cast, so a tap without one costs neither energy nor cooldown. A
    // missing controller also ends in the notice, and never reaches Cast.
    if (GetUseSkillPosition(*fightSkill, position, /*isRotationCtrl=*/true))
        Cast(position);
    else
        UIManager::ShowNoticeByLangueKey("Tips.NotFoundTarget");
}

void SkillItem::DragSkillHandler(Vector3 position) {
    RTSManager->GetUnitManager()->RemoveUnitFresnelMat();
    // The hero may have fallen while the player aimed. The place is used as it comes, without a
    // search for a target, because UseSkill has already limited it.
    if (IsHeroLive()) Cast(position);
}

// Needs a controller and a skill, which are used here without a check; both callers make sure of
// the hero first.
void SkillItem::Cast(Vector3 position) {
    // Players who have cast a skill need no lesson about it. Cards in the opening battle lack `useSkill`.
    const auto player = Model<PlayerInfoModel>();
    if (useSkill && !player->IsHaveGuide(GuideId::SkillLesson)) player->AddGuideTypeData(GuideId::SkillLesson);
    SkillCast();
    RTSManager->UseSkill(*fightSkill, *controller, position);
    PlayeSkillAnimation();
}

void SkillItem::SkillCast() {
    DoNotUseSkill();
    ShowCost();
    useEnergyCallback(fightSkill->GetUseCost());
    // While the image isn't empty, OnFrame doesn't look at the energy, so the slot stays disabled
    // even if there is enough for another cast.
    cooldownImage->SetFillAmount(1);
    energyNumFlag = true;
    // Lets the signal sound again when the skill is next ready.
    isAnnounced_ = false;
}

void SkillItem::PlayeSkillAnimation() {
    if (BattleNames::IsGiven(fightSkill->GetActionName())) controller->TakeAnimator(fightSkill->GetActionName());
}

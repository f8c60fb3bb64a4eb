#include "battle/screen/SkillItem.h"

#include <glm/geometric.hpp>

#include "battle/field/BaseWeapon.h"
#include "battle/field/Battle.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitAction.h"
#include "battle/field/UnitController.h"
#include "battle/screen/UseSkill.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/FightSkill.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

BIND(SkillItem, dragIcon, cooldownImage, cost, skillCostGo, effectSkillGo, useSkill)

namespace {

constexpr int kAtEnemy = 1;  // the way in which a skill is aimed
constexpr size_t kRadiusOfSkill = 1;
constexpr int kThousandths = 1000;

bool HasArea(const Ovren::GDS::FightSkill& skill) {
    return !skill.GetAoeList().empty() && skill.GetAoeList().front() >= 1;
}

int ReachOf(const Ovren::GDS::FightSkill& skill) {
    const auto& values = skill.GetSkillValue();
    return values.size() > kRadiusOfSkill ? values[kRadiusOfSkill] / kThousandths : 0;
}

}  // namespace

void SkillItem::InitSkill(Battle& screen, int heroId) {
    screen_ = &screen;
    heroId_ = heroId;
    const auto hero = Model<HeroModel>()->GetHeroDataForId(heroId);
    fightSkill = hero ? FightSkillManager::Instance()->GetDataByID(hero->GetActionSkillId()) : nullptr;
    Owner().SetActive(fightSkill != nullptr);
    if (!fightSkill) return;
    OvrenEventManager::RegisterMessage(EventName::Start_DragSkill, this, &SkillItem::HearOfAim);
    OvrenEventManager::RegisterMessage(EventName::End_DragSkill, this, &SkillItem::HearOfEnd);
    dragIcon->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(fightSkill->GetFightIcon(), AssetManager::Atlas_Battle_Icon));
    cost->SetText(std::to_string(fightSkill->GetUseCost()));
    skillCostGo->SetActive(fightSkill->GetUseCost() != 0);
    cooldownImage->SetFillAmount(0);
    useSkill->Join(*this);
    SetUsable(false);
}

void SkillItem::OnDestroy() {
    OvrenEventManager::UnRegisterMessage(EventName::Start_DragSkill, this, &SkillItem::HearOfAim);
    OvrenEventManager::UnRegisterMessage(EventName::End_DragSkill, this, &SkillItem::HearOfEnd);
}

Handle<UnitController> SkillItem::CurController() const {
    const auto hero = screen_ && screen_->RTSManager ? screen_->RTSManager->GetHeroControllerForId(heroId_) : nullptr;
    return hero && hero->IsLive() ? hero : nullptr;
}

// ---- Whether it can be cast ----

void SkillItem::OnFrame() {
    if (!fightSkill || !screen_->GetStartBattleFlag()) return;
    if (cooldownImage->FillAmount() > 0) {
        const float rest = static_cast<float>(fightSkill->GetSkillCd()) / kThousandths;
        cooldownImage->SetFillAmount(cooldownImage->FillAmount() - Clock::DeltaTime() / std::max(rest, 0.1f));
    }
    SetUsable(!isFrozen_ && cooldownImage->FillAmount() <= 0 &&
              screen_->GetCurrentEnergyNum() >= fightSkill->GetUseCost() && CurController());
}

void SkillItem::SetUsable(bool isUsable) {
    isUsable_ = isUsable;
    effectSkillGo->SetActive(isUsable);
}

void SkillItem::SetFrozen(bool isFrozen) {
    isFrozen_ = isFrozen;
    if (isFrozen) useSkill->NotityHeroDie();
}

void SkillItem::HearOfAim(const Value& skill) {
    if (fightSkill && skill.As<int>() != fightSkill->GetID()) isFrozen_ = true;
}

void SkillItem::HeroDie() {
    useSkill->NotityHeroDie();
    Owner().SetActive(false);
}

// ---- Casting ----

// The enemy whom he fights, if he is near enough, or another one.
Handle<BaseUnitController> SkillItem::FindTarget(UnitController& hero) const {
    if (!HasArea(*fightSkill)) return nullptr;
    const auto reach = static_cast<float>(ReachOf(*fightSkill));
    const auto target = hero.targetController;
    if (target && target->IsLive()) {
        const Vector3 way = target->Owner().Position() - hero.Owner().Position();
        const float gap =
            std::hypot(way.x, way.z) - target->GetModelRadius() - (hero.weapon ? hero.weapon->attacRangeModify : 0);
        if (gap <= reach) return target;
    }
    return hero.unitAction ? hero.unitAction->FindEnemyByDistance(reach) : nullptr;
}

Vector3 SkillItem::GetUseSkillPosition() const {
    const auto hero = CurController();
    if (!hero) return Vector3(0);
    const Vector3 place = hero->Owner().Position();
    if (fightSkill->GetSkillDirection() != kAtEnemy || !HasArea(*fightSkill)) return place;
    if (const auto target = FindTarget(*hero)) return target->Owner().Position();
    return place + hero->Owner().Forward() * static_cast<float>(ReachOf(*fightSkill));
}

void SkillItem::ClickUseSkill() {
    const auto hero = CurController();
    if (!hero || !isUsable_) return;
    if (const auto target = FindTarget(*hero)) {
        hero->SetTarget(target);
        hero->Owner().LookAt(target->Owner().Position());
    }
    Cast(*hero, GetUseSkillPosition());
}

void SkillItem::DragSkillHandler(Vector3 position) {
    screen_->RTSManager->GetUnitManager()->RemoveUnitFresnelMat();
    const auto hero = CurController();
    if (hero && isUsable_) Cast(*hero, position);
}

void SkillItem::Cast(UnitController& hero, Vector3 position) {
    SetUsable(false);
    screen_->ReduceEnergy(fightSkill->GetUseCost());
    cooldownImage->SetFillAmount(1);
    screen_->RTSManager->UseSkill(*fightSkill, hero, position);
    std::string action = fightSkill->GetActionName();
    if (!action.empty() && action != "na" && action != "NA") hero.TakeAnimator(action);
}

#include "battle/screen/UseSkill.h"

#include "battle/field/BattleNames.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/FieldPointer.h"
#include "battle/screen/SkillItem.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/physics/Physics.h"
#include "events/tutorial/GuideManager.h"
#include "gds/FightAoe.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "gds/ServerConfig.h"
#include "ui/windows/UIManager.h"

BIND(UseSkill, useTF)

namespace {

enum AimDirection { kToFinger = 1, kFromHero = 2, kAheadOfHero = 3, kAlsoToFinger = 4 };
enum AimShape { kRectangle = 4, kFan = 5 };  // FightSkill's column Shape; lower values mean a circle

// Limits of the place at which the player can aim, in world space: the highest x, and the distance from the field's
// middle line.
constexpr float kAimRightEdge = 110, kAimSide = 18;
constexpr float kCastSide = 20;    // how far from the field's middle line a skill can land
constexpr float kAimAhead = 0.1f;  // distance from the hero to the aim marker, for skills that need only a direction
constexpr float kAimTallest = 20;

Vector3 AtMarkHeight(Vector3 point) { return {point.x, FieldPointer::kMarkHeight, point.z}; }

}  // namespace

// ---- Aiming ----

void UseSkill::OnPointerDown(const PointerEvent& event) {
    OvrenEventManager::SendMessage(EventName::Start_DragSkill, GetSkillItem->FightSkill()->GetID());
    ShowSkil(event);
}

void UseSkill::ShowSkil(const PointerEvent& event) {
    if (std::exchange(isShowSkillNow, true) || !IsEnoughEnergy) return;
    const auto& skill = *GetSkillItem->FightSkill();
    SceneObject& hero = GetSkillItem->CurController()->Owner();
    const SkillArea area(skill);
    if (lastPreview_) lastPreview_->Destroy();
    hasMarks_ = ChooseTargetType();
    dragTarget_icon = FieldPointer::CreateMark(FieldPointer::kReachMark, &hero);
    dragTarget_icon->SetLocalPosition(AtMarkHeight(Vector3(0)));
    dragTarget_icon->SetLocalScale({2 * area.reach, 2, 2 * area.reach});
    dragTarget_icon->SetActive(hasMarks_);
    drag_icon = FieldPointer::CreateMark(skill.GetShapeResourcesId(), &hero);
    if (!drag_icon) drag_icon = SceneObject::Create("preview", &hero);
    drag_icon->SetLocalScale(area.MarkScale());
    drag_icon->SetActive(hasMarks_);
    CameraController::Instance()->StopFingerCtrl = true;
    CameraController::Instance()->SetFollowTarget(&hero);
    SetDraggedPosition(event);
    GetSkillItem->SlowGameSpeed();
    AudioManager::PlaySfx("skill_aims");
}

bool UseSkill::ChooseTargetType() {
    const auto& skill = *GetSkillItem->FightSkill();
    targetType = TARGET_TYPE::ANY;
    if (SkillCasting::HasAreaEffect(skill)) return true;
    if (skill.GetBuffList().empty() || skill.GetBuffList().front() < 1) return false;
    const auto buff = FightBuffManager::Instance()->GetDataByID(skill.GetBuffList().front());
    if (!buff) return true;
    if (buff->GetTargetSelf())
        targetType = TARGET_TYPE::SELF;
    else if (buff->GetTargetOwn() || buff->GetTargetTeam())
        targetType = TARGET_TYPE::FRIEND;
    else if (buff->GetTargetEnemy())
        targetType = TARGET_TYPE::ENEMY;
    return targetType != TARGET_TYPE::SELF;
}

// Updates the aim in each frame, because the hero moves on and turns while the finger rests.
void UseSkill::OnFrame() { SetDraggedPosition(pointer_); }

void UseSkill::SetDraggedPosition(const PointerEvent& event) {
    if (!drag_icon) return;
    pointer_ = event;
    dragCancle->SetActive(!UIManager::IsPointerOverUIObject());
    tints_.RestAllMaterial();
    if (isCancle) return tints_.ReSetMySkineRenderer();
    const auto& skill = *GetSkillItem->FightSkill();
    UnitController& hero = *GetSkillItem->CurController();
    const SkillArea area(skill);
    const int shape = skill.GetShape(), direction = skill.GetSkillDirection();
    const bool isFree = direction == kToFinger || direction == kAlsoToFinger;
    if (isFree) {
        // The whole area must lie within the skill's reach, so the size of a rectangle or a fan is subtracted.
        const float own = shape == kRectangle ? std::hypot(area.length, area.width) / 2
                          : shape == kFan     ? area.radius
                                              : 0;
        MoveTargetArea(shape > kFan ? 0 : std::max(area.reach - own, 0.f));
    } else if (direction == kFromHero) {
        LookAtTargetArea();
    } else if (direction == kAheadOfHero) {
        drag_icon->SetPosition(AtMarkHeight(hero.Owner().Position()));
        drag_icon->SetAngles({0, hero.GetFacing().Angles().y, hero.Owner().Angles().z});
    }
    if (isFree || direction == kFromHero || direction == kAheadOfHero) {
        if (shape == kRectangle) CalDamageForRect(area.length, area.width);
        if (shape < kRectangle && isFree) CalDamageForCycle(area.radius, 0);
        if (shape == kFan && !isFree) CalDamageForCycle(area.radius, area.angle);
    }
    tints_.SetMySkineRenderer(hero, ServerConfigManager::Instance()->GetCastingSkillsHeroColor());
}

// Returns the place that the player aims at. While the finger stays on the icon, this is the place where a tap would
// cast the skill.
Vector3 UseSkill::GetHitPosition() const {
    if (!IsTap(pointer_)) return FieldPointer::GetHitPosition(pointer_.position);
    Vector3 position;
    GetSkillItem->GetUseSkillPosition(*GetSkillItem->FightSkill(), position, /*isRotationCtrl=*/false);
    return position;
}

void UseSkill::MoveTargetArea(float reach) {
    const Vector3 hero = AtMarkHeight(GetSkillItem->CurController()->Owner().Position()), finger = GetHitPosition();
    const Vector3 wanted(std::min(finger.x, kAimRightEdge), hero.y, std::clamp(finger.z, -kAimSide, kAimSide));
    drag_icon->SetPosition(MoveTowards(hero, wanted, reach));
    if (wanted != hero) drag_icon->SetRotation(LookRotation(wanted - hero));
}

void UseSkill::LookAtTargetArea() {
    const SceneObject& hero = GetSkillItem->CurController()->Owner();
    const Vector3 from = AtMarkHeight(hero.Position()), way = AtMarkHeight(GetHitPosition()) - from;
    const bool hasWay = glm::length(way) > kAimAhead;
    drag_icon->SetPosition(hasWay ? from + glm::normalize(way) * kAimAhead : from);
    drag_icon->SetRotation(hasWay ? LookRotation(way) : hero.Rotation());
}

void UseSkill::SetCancel(const PointerEvent& event, bool isBack) {
    if (!drag_icon || !event.isDragging) return;
    isCancle = isBack;
    useTF->SetLocalPosition(isBack ? Vector3(0) : FieldPointer::kLifted);
    for (const auto& mark : {drag_icon, dragTarget_icon}) mark->SetActive(hasMarks_ && !isBack);
    isBack ? GetSkillItem->NormalGameSpeed() : GetSkillItem->SlowGameSpeed();
    SetDraggedPosition(event);
}

// ---- The enemies that the skill would hit ----

void UseSkill::CalDamageForCycle(float radius, float angle) {
    const auto config = ServerConfigManager::Instance();
    const int side = GetSkillItem->CurController()->group;
    for (const auto& unit : FindUnitsAround(drag_icon->Position(), radius)) {
        const Vector3 way = AtMarkHeight(unit->Owner().Position()) - drag_icon->Position();
        if (angle > 0 && AngleBetween(drag_icon->Forward(), way) >= angle) continue;
        if (targetType == TARGET_TYPE::FRIEND) {
            if (unit->group == side) tints_.SetSkineRenderer(*unit, config->GetFriendlyColor());
        } else if (targetType != TARGET_TYPE::SELF && CanHit(*unit)) {
            tints_.SetSkineRenderer(*unit, config->GetEnemyColor());
        }
    }
}

void UseSkill::CalDamageForRect(float length, float width) {
    const Vector3 half(width / 2, kAimTallest, length / 2);
    for (const auto& body :
         Physics::OverlapBox(drag_icon->Position(), half, drag_icon->Rotation(), Layers::Mask("Unit")))
        if (const auto unit = body->GetComponent<BaseUnitController>(); unit && CanHit(*unit))
            tints_.SetSkineRenderer(*unit, ServerConfigManager::Instance()->GetEnemyColor());
}

bool UseSkill::CanHit(const BaseUnitController& unit) const {
    const UnitController& hero = *GetSkillItem->CurController();
    return hero.DetermineRelations(unit.group) == TargetState::Enemy &&
           OvrenUtils::IsAttackTargetType(unit.moveType, hero.attackTargeType);
}

// ---- The end of the gesture ----

// Handles the end of a tap. The end of a drag is handled by OnEndDrag.
void UseSkill::OnPointerUp(const PointerEvent& event) {
    if (event.isDragging) return;
    event.isCancelled ? GiveUp() : UseSkillOnTap();
}

void UseSkill::OnEndDrag(const PointerEvent& event) {
    if (event.isCancelled) return GiveUp();
    IsTap(event) ? UseSkillOnTap() : UseSkillOnDrag();
}

// Returns whether the touch is a tap. Fingers roll a little, so a drag that has never left the icon counts as a tap.
bool UseSkill::IsTap(const PointerEvent& event) const {
    return !event.isDragging || (!isCancle && FieldPointer::IsOver(Owner(), event));
}

// Returns whether the skill strikes around its hero, and no enemy is that near yet.
bool UseSkill::WouldMiss() const {
    const auto& skill = *GetSkillItem->FightSkill();
    const auto& hero = GetSkillItem->CurController();
    if (!hero || !SkillCasting::HasAreaEffect(skill)) return false;
    const auto strike = FightAoeManager::Instance()->GetDataByID(skill.GetAoeList().front());
    if (!strike || strike->GetEffectType() != static_cast<int>(EffectType::FollowSelfPosition)) return false;
    return std::ranges::none_of(FindUnitsAround(hero->Owner().Position(), SkillArea(skill).WholeRadius()),
                                [this](const auto& unit) { return CanHit(*unit); });
}

void UseSkill::UseSkillOnTap() {
    // During the tutorial, a tap only ends the aiming, because the tutorial casts the skill itself.
    if (GuideManager::LeadsBattle()) return EndAim();
    if (IsEnoughEnergy && WouldMiss()) {
        EndAim();
        return UIManager::ShowNoticeByLangueKey("Tips.NotFoundTarget");
    }
    if (drag_icon) LeavePreview();
    EndAim();
    if (IsEnoughEnergy) GetSkillItem->ClickUseSkill();
}

void UseSkill::UseSkillOnDrag() {
    const auto& hero = GetSkillItem->CurController();
    if (!drag_icon || isCancle || !hero->IsLive()) return EndAim();
    const Vector3 aim = drag_icon->Position();
    const Vector3 place(aim.x, hero->Owner().Position().y, std::clamp(aim.z, -kCastSide, kCastSide));
    drag_icon->SetPosition(AtMarkHeight(place));
    LeavePreview();
    EndAim();
    GetSkillItem->DragSkillHandler(place);
}

// Leaves the mark of the aimed area on the ground until the skill hits.
void UseSkill::LeavePreview() {
    const auto& skill = *GetSkillItem->FightSkill();
    const auto area = SkillCasting::HasAreaEffect(skill)
                          ? FightAoeManager::Instance()->GetDataByID(skill.GetAoeList().front())
                          : nullptr;
    lastPreview_ = std::exchange(drag_icon, nullptr);
    lastPreview_->SetParent(GetSkillItem->CurController()->Owner().Parent(), Keep::World);
    lastPreview_->DestroyAfter(area ? BattleNames::Thousandths(area->GetDelay()) : 0);
}

void UseSkill::GiveUp() {
    if (isShowSkillNow && GetSkillItem) EndAim();
}

void UseSkill::EndAim() {
    isShowSkillNow = isCancle = false;
    if (drag_icon) std::exchange(drag_icon, nullptr)->Destroy();
    if (const auto ring = std::exchange(dragTarget_icon, nullptr)) ring->Destroy();
    if (const auto& camera = CameraController::Instance()) {
        camera->StopFingerCtrl = false;
        camera->SetFollowTarget(nullptr);
    }
    GetSkillItem->NormalGameSpeed();
    if (useTF) useTF->SetLocalPosition(Vector3(0));
    if (dragCancle) dragCancle->SetActive(false);
    tints_.RestAllMaterial();
    tints_.ReSetMySkineRenderer();
    OvrenEventManager::SendMessage(EventName::End_DragSkill, GetSkillItem->FightSkill()->GetID());
}

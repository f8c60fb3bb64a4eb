#include "battle/screen/UseSkill.h"

#include <glm/geometric.hpp>

#include "battle/field/Battle.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitController.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/SkillItem.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"
#include "gds/FightAoe.h"
#include "gds/FightSkill.h"
#include "gds/ServerConfig.h"

BIND(UseSkill, useTF)

namespace {

// What a skill's numbers say, in thousandths.
enum SkillNumber : size_t { kAngle = 0, kRadius = 1, kReach = 2, kWidth = 3, kLength = 4 };
enum Direction { kToFinger = 1, kFromHero = 2, kAheadOfHero = 3, kAlsoToFinger = 4 };
enum Shape { kRectangle = 4, kFan = 5 };

constexpr float kMilli = 0.001f, kAimHeight = 0.1f;
constexpr float kLeftEdge = -10, kRightEdge = 110, kSide = 18;  // of the ground that can be aimed at
constexpr Vector3 kAimLifted{0, 26, 0};
constexpr const char* kReachMark = "ef_Scene_SkillNotice_Circle_50x50";

void Shine(BaseUnitController& unit, const std::vector<std::string>& look) {
    unit.ShowFresnelMat(OvrenUtils::HexToColor(look.at(0)), std::stof(look.at(1)) / 100);
}

Vector3 Flat(Vector3 point) { return {point.x, 0, point.z}; }

}  // namespace

float UseSkill::ValueOf(size_t index) const {
    const auto& values = GetSkillItem->FightSkill()->GetSkillValue();
    return index < values.size() ? static_cast<float>(values[index]) * kMilli : 0;
}

void UseSkill::OnPointerClick(const PointerEvent&) {
    if (GetSkillItem && GetSkillItem->IsUsable()) GetSkillItem->ClickUseSkill();
}

// ---- Aiming ----

void UseSkill::OnBeginDrag(const PointerEvent& event) {
    controller = GetSkillItem ? GetSkillItem->CurController() : nullptr;
    if (!controller || !GetSkillItem->IsUsable()) return;
    const auto& skill = *GetSkillItem->FightSkill();
    OvrenEventManager::SendMessage(EventName::Start_DragSkill, skill.GetID());
    isCancle = false;
    const bool isRectangle = ValueOf(kWidth) > 0 && ValueOf(kLength) > 0;
    const float radius = ValueOf(kRadius);
    drag_icon = ShowMark(skill.GetShapeResourcesId(), isRectangle ? ValueOf(kWidth) : radius,
                         isRectangle ? ValueOf(kLength) : radius);
    dragTarget_icon = ShowMark(kReachMark, 2 * ValueOf(kReach), 2 * ValueOf(kReach));
    if (dragTarget_icon) dragTarget_icon->SetParent(&controller->Owner(), Keep::World);
    if (const auto& camera = CameraController::Instance()) {
        camera->StopFingerCtrl = true;
        camera->SetFollowTarget(&controller->Owner());
    }
    GetSkillItem->Screen().SlowSpeedGame();
    SetDraggedPosition(event.position);
}

Handle<SceneObject> UseSkill::ShowMark(const std::string& name, float width, float length) const {
    const auto mark = AssetManager::Instance()->LoadPrefab(name, AssetManager::Art_NormalEffect_Path);
    if (!mark) return nullptr;
    const auto shown = mark->Instantiate();
    shown->SetPosition(Flat(controller->Owner().Position()) + Vector3(0, kAimHeight, 0));
    shown->SetLocalScale({width, 1, length});
    return shown;
}

void UseSkill::OnDrag(const PointerEvent& event) {
    if (drag_icon && !isCancle) SetDraggedPosition(event.position);
}

void UseSkill::SetDraggedPosition(Vector2 finger) {
    const auto camera = Camera::Main();
    const auto ground = camera ? camera->ScreenRay(finger).MeetPlane(Vector3(0), {0, 1, 0}) : std::nullopt;
    if (!drag_icon || !controller || !ground) return;
    const Vector3 hero = Flat(controller->Owner().Position());
    const Vector3 wanted(std::clamp(ground->x, kLeftEdge, kRightEdge), 0, std::clamp(ground->z, -kSide, kSide));
    const Vector3 way = wanted - hero;
    const float distance = glm::length(way);
    Vector3 place = hero;
    const int direction = GetSkillItem->FightSkill()->GetSkillDirection();
    if (direction == kToFinger || direction == kAlsoToFinger) {
        const float own = std::hypot(ValueOf(kWidth), ValueOf(kLength)) / 2;  // a rectangle ends where the reach ends
        const float reach = std::max(ValueOf(kReach) - own, 0.f);
        place = distance > reach ? hero + way * (reach / distance) : wanted;
    }
    drag_icon->SetPosition(place + Vector3(0, kAimHeight, 0));
    if (direction == kAheadOfHero)
        drag_icon->SetRotation(controller->Owner().Rotation());
    else if (distance > 0.01f)
        drag_icon->SetRotation(LookRotation(way));
    MarkTargets();
}

// Whether the area, as it is drawn, reaches him.
bool UseSkill::Covers(const BaseUnitController& unit) const {
    const Vector3 seen = Flat(unit.Owner().Position()) - Flat(drag_icon->Position());
    const Vector3 forward = drag_icon->Forward(), right = drag_icon->Right();
    const float ahead = glm::dot(seen, forward), aside = glm::dot(seen, right);
    const int shape = GetSkillItem->FightSkill()->GetShape();
    if (shape == kRectangle) return std::abs(aside) <= ValueOf(kWidth) / 2 && std::abs(ahead) <= ValueOf(kLength) / 2;
    if (glm::length(seen) > ValueOf(kRadius)) return false;
    return shape != kFan || std::abs(std::atan2(aside, ahead)) < ValueOf(kAngle) * kDegrees;
}

void UseSkill::MarkTargets() {
    const auto config = ServerConfigManager::Instance();
    const auto& units = *GetSkillItem->Screen().RTSManager->GetUnitManager();
    units.RemoveUnitFresnelMat();
    Shine(*controller, config->GetCastingSkillsHeroColor());
    for (const auto& enemy : units.GetOtherGroupUnitList(controller->group))
        if (enemy && enemy->IsLive() && Covers(*enemy) &&
            OvrenUtils::IsAttackTargetType(enemy->moveType, controller->attackTargeType))
            Shine(*enemy, config->GetEnemyColor());
}

void UseSkill::SetCancel(const PointerEvent& event, bool isBack) {
    if (!drag_icon || !event.isDragging) return;
    isCancle = isBack;
    drag_icon->SetActive(!isBack);
    useTF->SetLocalPosition(isBack ? Vector3(0) : kAimLifted);
    isBack ? GetSkillItem->Screen().NormalSpeedGame() : GetSkillItem->Screen().SlowSpeedGame();
}

// ---- The end of it ----

void UseSkill::OnEndDrag(const PointerEvent&) {
    if (!drag_icon) return;
    const bool isCast = !isCancle && controller && controller->IsLive();
    const Vector3 place = Flat(drag_icon->Position());
    // What it will hit stays marked until it does.
    const auto& areas = GetSkillItem->FightSkill()->GetAoeList();
    const auto area = areas.empty() ? nullptr : FightAoeManager::Instance()->GetDataByID(areas.front());
    if (isCast && area) std::exchange(drag_icon, nullptr)->DestroyAfter(static_cast<float>(area->GetDelay()) * kMilli);
    EndAim();
    if (isCast) GetSkillItem->DragSkillHandler(place);
}

void UseSkill::EndAim() {
    if (!dragTarget_icon && !drag_icon) return;
    for (auto* mark : {&drag_icon, &dragTarget_icon})
        if (const auto shown = std::exchange(*mark, nullptr)) shown->Destroy();
    useTF->SetLocalPosition(Vector3(0));
    if (const auto& camera = CameraController::Instance()) {
        camera->StopFingerCtrl = false;
        camera->SetFollowTarget(nullptr);
    }
    Battle& screen = GetSkillItem->Screen();
    screen.NormalSpeedGame();
    if (screen.RTSManager) screen.RTSManager->GetUnitManager()->RemoveUnitFresnelMat();
    OvrenEventManager::SendMessage(EventName::End_DragSkill, GetSkillItem->FightSkill()->GetID());
}

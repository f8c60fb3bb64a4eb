#include "battle/screen/DragUnit.h"

#include "battle/field/BattleLander.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/screen/CameraController.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "engine/content/Template.h"
#include "engine/render/Camera.h"
#include "ui/windows/UIManager.h"

BIND(DragUnit, useTf)

namespace {

constexpr float kMarkHeight = 0.1f;  // over the ground
constexpr Vector3 kLifted{0, 26, 0};
constexpr const char* kUsualMark = "ef_Scene_SkillNotice_Circle_R3";

void HoldCamera(bool isHeld) {
    if (const auto& camera = CameraController::Instance()) camera->PauseUpdateFlag = isHeld;
}

}  // namespace

void DragUnit::Join(BattleLander& lander, const Handle<OvrenRTSManager>& manager) {
    bl = &lander;
    rtsManager = manager;
}

void DragUnit::OnBeginDrag(const PointerEvent& event) {
    const std::string& own = bl->GetDragIcon();
    const auto mark = AssetManager::Instance()->LoadPrefab(own.empty() || own == "na" ? kUsualMark : own,
                                                           AssetManager::Art_NormalEffect_Path);
    if (!mark) return;
    dragIcon = mark->Instantiate();
    dragIcon->SetActive(false);  // until the finger is over the field
    isCancel = false;
    HoldCamera(true);
    OvrenEventManager::SendMessage(EventName::Show_AttackGroup_Area);
    SetDraggedPosition(event.position);
}

void DragUnit::OnDrag(const PointerEvent& event) {
    if (dragIcon && !isCancel) SetDraggedPosition(event.position);
}

void DragUnit::SetCancel(const PointerEvent& event, bool isBack) {
    if (!dragIcon || !event.isDragging) return;
    isCancel = isBack;
    if (isBack) dragIcon->SetActive(false);
    useTf->SetLocalPosition(isBack ? Vector3(0) : kLifted);
}

void DragUnit::SetDraggedPosition(Vector2 finger) {
    const auto camera = Camera::Main();
    if (!camera || UIManager::IsPointerOverUIObject()) return;
    const auto ground = camera->ScreenRay(finger).MeetPlane(Vector3(0), {0, 1, 0});
    if (!ground) return;
    dragIcon->SetPosition(CalPosition(*ground));
    dragIcon->SetActive(true);
}

Vector3 DragUnit::CalPosition(Vector3 point) const {
    return {std::clamp(point.x, rtsManager->GetMinXSize(), rtsManager->GetMaxXSize()), kMarkHeight,
            std::clamp(point.z, rtsManager->GetMinZSize(), rtsManager->GetMaxZSize())};
}

void DragUnit::OnEndDrag(const PointerEvent&) {
    const bool isChosen = dragIcon && !isCancel && dragIcon->IsActive();
    const Vector3 place = isChosen ? dragIcon->Position() : Vector3(0);
    Finish();
    if (isChosen) bl->InitBattleLander({place.x, 0, place.z});
}

void DragUnit::Finish() {
    if (!dragIcon) return;
    dragIcon->Destroy();
    dragIcon = nullptr;
    useTf->SetLocalPosition(Vector3(0));
    HoldCamera(false);
    OvrenEventManager::SendMessage(EventName::Hide_AttackGroup_Area);
    OvrenEventManager::SendMessage(EventName::DragUnitEnd);
}

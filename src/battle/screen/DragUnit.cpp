/*
 * Turns pointer events on a card into a mark on the field and, at the end, a call of DragHandler.
 * The mark's handle also tells whether a drag is running: OnBeginDrag fills it, OnDragEnd empties
 * it, and the other steps do nothing without it. Several events can end one touch, so the first to
 * arrive does the work and later ones find no mark.
 */
#include "battle/screen/DragUnit.h"

#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/screen/BattleLander.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/FieldPointer.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "ui/windows/UIManager.h"

BIND(DragUnit, useTf)

namespace {

constexpr Vector3 kParked{10000};  // position of the mark until the finger is over the field

void HoldCamera(bool isHeld) {
    if (const auto& camera = CameraController::Instance()) camera->PauseUpdateFlag = isHeld;
}

}  // namespace

void DragUnit::OnCreate() { OvrenEventManager::RegisterMessage(EventName::DragUnitEnd, this, &DragUnit::OnDragEnd); }

void DragUnit::OnBeginDrag(const PointerEvent& event) {
    isCancel = false;
    const std::string& own = GetComponentInParents<BattleLander>()->dragIcon;
    if (!dragIcon) dragIcon = FieldPointer::CreateMark(BattleNames::IsGiven(own) ? own : BattleLander::kUsualMark);
    if (!dragIcon) return;
    // Has to come before SetDraggedPosition, which leaves the position alone while the finger is
    // over the UI.
    dragIcon->SetPosition(kParked);
    OvrenEventManager::SendMessage(EventName::Show_AttackGroup_Area);
    HoldCamera(true);
    SetDraggedPosition(event);
    AudioManager::PlaySfx(AudioManager::TipsOpenSound);
}

void DragUnit::OnDrag(const PointerEvent& event) {
    if (dragIcon) SetDraggedPosition(event);
}

// Hides the mark instead of destroying it, so that leaving the card again resumes the same drag.
void DragUnit::SetCancel(const PointerEvent& event, bool isBack) {
    if (!dragIcon || !event.isDragging) return;
    isCancel = isBack;
    dragIcon->SetActive(!isBack);
    useTf->SetLocalPosition(isBack ? Vector3(0) : FieldPointer::kLifted);
}

void DragUnit::SetDraggedPosition(const PointerEvent& event) {
    // Over the UI the mark keeps its last place on the field, and lifting the finger there still
    // uses that place.
    if (!UIManager::IsPointerOverUIObject())
        dragIcon->SetPosition(CalPosition(FieldPointer::GetHitPosition(event.position)));
}

// With x limits of 100 and 500, a finger at 620 puts the mark at 500.
Vector3 DragUnit::CalPosition(Vector3 point) const {
    return {std::clamp(point.x, rtsManager->GetMinXSize(), rtsManager->GetMaxXSize()), FieldPointer::kMarkHeight,
            std::clamp(point.z, rtsManager->GetMinZSize(), rtsManager->GetMaxZSize())};
}

// ---- The end of the drag ----

void DragUnit::EndGesture(const PointerEvent& event) {
    if (dragIcon && !isCancel && !event.isCancelled && dragIcon->Position() != kParked) DragUnitFinish();
    OvrenEventManager::SendMessage(EventName::DragUnitEnd);
}

// Ends the drag. If the finger hasn't left the card, the touch counts as a tap, because fingers roll a little.
void DragUnit::OnEndDrag(const PointerEvent& event) {
    // Has to be worked out before EndGesture, which destroys the mark.
    const bool isTap = dragIcon && !isCancel && !event.isCancelled && FieldPointer::IsOver(Owner(), event);
    EndGesture(event);
    if (isTap) GetComponentInParents<BattleLander>()->JoinBattle();
}

void DragUnit::DragUnitFinish() {
    // Limits the place to the landing area, which may have shrunk during the drag.
    const Vector3 place = CalPosition(dragIcon->Position());
    OnDragEnd();
    DragHandler(place);
}

// Without a mark it returns early, so that an idle card doesn't release the camera while another
// card is dragged.
void DragUnit::OnDragEnd() {
    if (!dragIcon) return;
    std::exchange(dragIcon, nullptr)->Destroy();
    useTf->SetLocalPosition(Vector3(0));
    HoldCamera(false);
    OvrenEventManager::SendMessage(EventName::Hide_AttackGroup_Area);
}

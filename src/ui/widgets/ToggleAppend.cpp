#include "ui/widgets/ToggleAppend.h"

#include "engine/canvas/Graphic.h"
#include "engine/controls/Toggle.h"

BIND(ToggleAppend, toggleLogic, isOn, IsInitOnAwake, isChangeMyColor, mAxis, ChoosenMoveDistance,
     NotChoosenMoveDistance, MoveTime, moved, OnVauleChange)

void ToggleAppend::OnCreate() {
    if (!toggleLogic) toggleLogic = GetComponent<Toggle>();
    if (!moved) moved = &Owner();
    if (!IsInitOnAwake) return;
    Show(isOn, 0);
    if (toggleLogic) toggleLogic->RaiseChange(isOn);
}

void ToggleAppend::OnVauleChange(bool isActive) { Show(isActive, MoveTime); }

void ToggleAppend::Show(bool isActive, float time) {
    const float place = isActive ? ChoosenMoveDistance : NotChoosenMoveDistance;
    if (mAxis == Axis::Vertical)
        Tweener::MoveLocalX(moved, place, time);
    else
        Tweener::MoveLocalY(moved, place, time);
    if (!isChangeMyColor) return;
    const float light = isActive ? 1 : 0.5f;
    for (const auto& graphic : Owner().GetComponentsInChildren<Graphic>()) graphic->SetTint({light, light, light, 1});
}

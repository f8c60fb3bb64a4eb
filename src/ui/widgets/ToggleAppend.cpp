#include "ui/widgets/ToggleAppend.h"

BIND(ToggleAppend, toggleLogic, isOn, IsInitOnAwake, isChangeMyColor, mAxis, ChoosenMoveDistance,
     NotChoosenMoveDistance, MoveTime, moved, OnVauleChange)

void ToggleAppend::OnCreate() {
    if (!toggleLogic) toggleLogic = GetComponent<Toggle>();
    if (!moved) moved = &Owner();
    if (!IsInitOnAwake) return;
    toggleLogic ? toggleLogic->RaiseChange(isOn) : OnVauleChange(isOn);
    IsInitOnAwake = false;
}

void ToggleAppend::OnVauleChange(bool isActive) {
    DoMove(isActive ? ChoosenMoveDistance : NotChoosenMoveDistance, IsInitOnAwake ? 0.02f : MoveTime);
    const float light = isActive ? 1 : 0.5f;
    if (isChangeMyColor) ChangeColor({light, light, light, 1});
}

void ToggleAppend::DoMove(float endValue, float durTime) {
    if (mAxis == Axis::Vertical)
        Tweener::MoveLocalX(moved, endValue, durTime);
    else
        Tweener::MoveLocalY(moved, endValue, durTime);
}

void ToggleAppend::ChangeColor(Color color) {
    for (const auto& graphic : Owner().GetComponentsInChildren<Graphic>()) graphic->SetTint(color);
}

#include "ui/widgets/ToggleActiveOtherObj.h"

BIND(ToggleActiveOtherObj, IsActiveitySame, target)

void ToggleActiveOtherObj::OnEnable() { target->SetActive(IsActiveitySame); }

void ToggleActiveOtherObj::OnDisable() {
    if (target) target->SetActive(!IsActiveitySame);  // both may be destroyed with their window
}

#include "ui/widgets/ToggleActiveOtherObj.h"

BIND(ToggleActiveOtherObj, IsActiveitySame, target)

void ToggleActiveOtherObj::OnEnable() { target->SetActive(IsActiveitySame); }

void ToggleActiveOtherObj::OnDisable() {
    if (target) target->SetActive(!IsActiveitySame);  // the target may have been destroyed with the window
}

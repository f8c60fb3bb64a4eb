/*
 * Reports the tab's Index when its toggle goes on, but not when it goes off.
 */
#include "ui/widgets/RedPointToggle.h"

BIND(RedPointToggle, Index, toggle, newAct, OnToggle)

void RedPointToggle::ShowRedPoint(bool IsShow) {
    if (newAct) newAct->SetActive(IsShow);
}

void RedPointToggle::OnToggle(bool IsOn) {
    if (IsOn) OnToggleAction(true, Index);
}

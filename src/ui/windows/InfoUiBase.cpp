/*
 * Shows and hides the panel by switching its own object on and off.
 */
#include "ui/windows/InfoUiBase.h"

BIND(InfoUiBase, Hide)

void InfoUiBase::Hide() { Owner().SetActive(false); }
void InfoUiBase::InitUIData(const Values&) { Owner().SetActive(true); }

#include "hero/roster/growth/HeroGrowthWindow.h"

#include "core/OvrenEventManager.h"

BIND(HeroGrowthWindow, LeftButton, RightButton)

void HeroGrowthWindow::LeftButton() { OvrenEventManager::SendMessage(EventName::HeroLeftButton, Handle(this)); }
void HeroGrowthWindow::RightButton() { OvrenEventManager::SendMessage(EventName::HeroRightButton, Handle(this)); }

#include "hero/roster/growth/HeroGrowthWindow.h"

#include "core/OvrenEventManager.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

BIND(HeroGrowthWindow, LeftButton, RightButton)

void HeroGrowthWindow::LeftButton() { OvrenEventManager::SendMessage(EventName::HeroLeftButton, Handle(this)); }
void HeroGrowthWindow::RightButton() { OvrenEventManager::SendMessage(EventName::HeroRightButton, Handle(this)); }

// Makes the arrow buttons, which switch to another hero, call `Follow()`. The hero's window has to handle the same
// event first, and choose the new hero. So this window registers later, when it starts.
void HeroGrowthWindow::OnStart() {
    for (const auto arrow : {EventName::HeroLeftButton, EventName::HeroRightButton})
        OvrenEventManager::RegisterMessage(arrow, this, &HeroGrowthWindow::Follow);
}

void HeroGrowthWindow::Follow() {
    mHeroData = Model<HeroModel>()->GetCurrentHeroData();
    mHeroData->IsHaveHero&& CanGrow(*mHeroData) ? ShowHero() : CloseImmediate(false);
}

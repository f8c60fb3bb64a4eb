#include "hero/roster/growth/HeroGrowthWindow.h"

#include "core/OvrenEventManager.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

BIND(HeroGrowthWindow, LeftButton, RightButton)

void HeroGrowthWindow::LeftButton() { OvrenEventManager::SendMessage(EventName::HeroLeftButton, Handle(this)); }
void HeroGrowthWindow::RightButton() { OvrenEventManager::SendMessage(EventName::HeroRightButton, Handle(this)); }

// Registers Follow for the arrow buttons. This happens only here, so that all windows below handle the event first, and
// the hero's window has already chosen the new hero.
void HeroGrowthWindow::OnStart() {
    for (const auto arrow : {EventName::HeroLeftButton, EventName::HeroRightButton})
        OvrenEventManager::RegisterMessage(arrow, this, &HeroGrowthWindow::Follow);
}

void HeroGrowthWindow::Follow() {
    mHeroData = Model<HeroModel>()->GetCurrentHeroData();
    mHeroData->IsHaveHero&& CanGrow(*mHeroData) ? ShowHero() : CloseImmediate(false);
}

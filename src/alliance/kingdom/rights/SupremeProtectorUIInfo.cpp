/*
 * Switches between the pages of the king's rights: the position of the tab that is on picks the
 * page to initialise, and the other pages are hidden.
 */
#include "alliance/kingdom/rights/SupremeProtectorUIInfo.h"

#include "ui/widgets/SelectTab.h"
#include "ui/windows/InfoUiBase.h"

BIND(SupremeProtectorUIInfo, toggles, uiInfos, ToggleCheck)

void SupremeProtectorUIInfo::InitUIData(const Values&) { SelectTab(*toggles.front()); }

void SupremeProtectorUIInfo::ToggleCheck(bool isOn) {
    // The tab that goes off reports too; acting on it would switch pages twice.
    if (!isOn) return;
    const auto chosen = std::ranges::find_if(toggles, [](const auto& tab) { return tab->IsOn(); }) - toggles.begin();
    if (chosen >= std::ssize(uiInfos)) return;
    for (int page = 0; const auto& panel : uiInfos) page++ == chosen ? panel->InitUIData({}) : panel->Hide();
}

/*
 * Connects the plan tabs with the window derived from this class. TogglePlan hears of both halves
 * of a switch: LeavePage gets the plan whose tab goes off, RefreshPage the one whose tab comes on,
 * provided that the VIP level opens it.
 */
#include "city/tech/PlanWindow.h"

#include "city/tech/TechModel.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"

BIND(PlanWindow, tog, InUseObjects, Locked, TogglePlanA, TogglePlanB, TogglePlanC)

static int VipLevelForPlans() { return ServerConfigManager::Instance()->GetTalentUnlockVipLevel(); }

bool PlanWindow::IsUnlocked(int page) { return page == 1 || Model<VipModel>()->GetVipLevel() >= VipLevelForPlans(); }

// Pages count from 1, tabs from 0: with three tabs, page 0 selects the first and page 5 the last.
void PlanWindow::SelectPlan(int page) { SelectTab(*tog[std::clamp<int>(page, 1, std::ssize(tog)) - 1]); }

void PlanWindow::SetPageState() {
    for (int page = 1; page <= std::ssize(tog); ++page) {
        InUseObjects.at(page - 1)->SetActive(Model<TechModel>()->GetCurrentPageId() == page);
        Locked.at(page - 1)->SetActive(!IsUnlocked(page));
    }
}

void PlanWindow::TogglePlan(int page, bool isOn) {
    if (!isOn) return LeavePage(page);
    if (IsUnlocked(page)) return RefreshPage(page);
    UIManager::OpenConfirmPopupUI({Word("Tips.VIPUnlockPrompt", {VipLevelForPlans()}), 0, Word("Btn.UpgradeVIP")},
                                  [] { OvrenUtils::OpenVipUpgrade(); });
    // Plan 1 needs no VIP level, so this can't lead back to the popup.
    SelectPlan(1);
}

/*
 * Fills a scrolling list with all growth steps, opens it near the ship's present level and keeps
 * at most one cell selected. The arrows follow the scroll position, and the milestone button is
 * refreshed whenever the milestone list is updated. Clicks on cells arrive through the handler
 * that is registered with the list.
 */
#include "city/buildings/ship/ShipGrowthUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/GrowthRoad.h"
#include "core/EventName.h"
#include "core/OvrenUtils.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "net/ModelManager.h"
#include "rules/MilestoneUnlock.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ShipGrowthUI, scrollView, left, right, milestone, milestoneText, RefreshArrow, OpenMilestones)

void ShipGrowthUI::InitUIData(const Values&) {
    std::vector<GrowthRoad::Step> steps;
    for (const auto& [id, step] : WarshipGrowthRewardManager::Instance()->GetAllDataDict()) steps.push_back(step);
    scrollView->RegisterHandler({this, &ShipGrowthUI::ClickItem});
    scrollView->SetItemData(steps);
    // Scrolls the list so that it begins one level before the main ship's present level.
    const int before = Model<BuildingInfoModel>()->GetShipLevel() - 2;
    // List positions start at 0 and levels at 1, so level 7 gives position 5, which shows level 6
    // first. Level 1 would give -1 and is raised to 0, as is the result for an empty list.
    scrollView->RefillCells(std::max(0, std::min(static_cast<int>(steps.size()) - 1, before)));
    // Sets the arrows for the opening position, since the player has not scrolled yet.
    RefreshArrow();
    AddEventHandler(EventName::MilestoneList_Update, &ShipGrowthUI::ShowMilestone);
    ShowMilestone();
}

void ShipGrowthUI::ShowMilestone() {
    const auto running = Model<MilestoneModel>()->GetRunning();
    // Hidden once its goal has been reached, because the player can't advance it any more. Some of the first milestones
    // run on until their time is over.
    const bool isShown = running && running->ClientData &&
                         running->CurProcess() < FirstOf(running->ClientData->GetGoalValue()) &&
                         Model<BuildingInfoModel>()->GetUnlockStateByBuildType(BuildType::Bunker);
    milestone->SetActive(isShown);
    // The text below reads ClientData, which may be absent when the button is hidden.
    if (!isShown) return;
    const auto& goal = running->ClientData->GetGoalValue();
    // The goal values serve twice: all of them fill the placeholders of the description, and the
    // first is the target of the progress count.
    milestoneText->SetText(
        Word("ShipGrowth.Milestone", {Word(running->ClientData->GetShowDesc(), Values(goal.begin(), goal.end())),
                                      OvrenUtils::OutOf(running->CurProcess(), FirstOf(goal))}));
}

void ShipGrowthUI::OpenMilestones() { UIManager::OpenMenuUI(UIName::UI_Milestone); }

void ShipGrowthUI::RefreshArrow() {
    // Tolerance for a scroll position that stops just short of an end: 0.005 counts as the left
    // end, while 0.5 shows both arrows.
    constexpr float kNearly = 0.01f;
    left->SetActive(scrollView->horizontalNormalizedPosition() >= kNearly);
    right->SetActive(scrollView->horizontalNormalizedPosition() <= 1 - kNearly);
}

void ShipGrowthUI::ClickItem(Handle<BaseItemData> cell) {
    // The earlier cell is deselected first. In the other order, a second click on the same cell
    // would leave it unselected.
    if (lastItem) lastItem->CancleSelectItem();
    lastItem = Cast<BaseItemDataCanSelect>(cell);
    lastItem->SelectItem();
}

/*
 * Lists all steps of the growth road in a scroll view and opens the details of the one that is
 * tapped. It starts at the player's current position on the road. When a gift is taken, the reward
 * event redraws the cells where they are.
 */
#include "city/buildings/ShipGrowthUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/GrowthRoad.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ShipGrowthUI, scrollView, left, right, RefreshArrow)
TEMPLATES(ShipGrowthUI, "ShipGrowth_win")

void ShipGrowthUI::InitUIData(const Values&) {
    AddEventHandler(EventName::ShipGrowthGetReward, &ShipGrowthUI::RefreshItems);
    RegisterHandler();
    std::vector<GrowthRoad::Step> steps;
    int reached = 0;
    for (const auto& [id, step] : WarshipGrowthRewardManager::Instance()->GetAllDataDict()) {
        steps.push_back(step);
        reached += GrowthRoad::StateOf(*step) != GrowthRoad::State::ToCome;
    }
    scrollView->RegisterHandler({this, &ShipGrowthUI::ClickItem});
    scrollView->SetItemData(steps);
    // Counts on the reached steps standing at the front of the list. With 5 reached, the list
    // starts at index 4; with none, the maximum keeps it at 0.
    scrollView->RefillCells(std::max(0, reached - 1));  // the last one that is done comes first
    RefreshArrow();
}

void ShipGrowthUI::RefreshArrow() {
    constexpr float kNearly = 0.01f;
    // A small tolerance hides an arrow when the list is almost at that end.
    left->SetActive(scrollView->NormalizedPosition() >= kNearly);
    right->SetActive(scrollView->NormalizedPosition() <= 1 - kNearly);
}

void ShipGrowthUI::RefreshItems() { scrollView->RefreshCellsInPlaying(); }

void ShipGrowthUI::ClickItem(Handle<BaseItemData> cell) {
    UIManager::OpenMenuUI(UIName::UI_ShipGrowthDetailUI, {scrollView->GetCurDataList()[cell->GetMyIndex()]});
}

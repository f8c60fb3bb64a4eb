#include "city/buildings/ship/ShipGrowthUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/GrowthRoad.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ShipGrowthUI, scrollView, left, right, RefreshArrow)

void ShipGrowthUI::InitUIData(const Values&) {
    std::vector<GrowthRoad::Step> steps;
    for (const auto& [id, step] : WarshipGrowthRewardManager::Instance()->GetAllDataDict()) steps.push_back(step);
    scrollView->RegisterHandler({this, &ShipGrowthUI::ClickItem});
    scrollView->SetItemData(steps);
    // Scrolls the list so that it begins one level before the main ship's present level.
    const int before = Model<BuildingInfoModel>()->GetShipLevel() - 2;
    scrollView->RefillCells(std::max(0, std::min(static_cast<int>(steps.size()) - 1, before)));
    RefreshArrow();
}

void ShipGrowthUI::RefreshArrow() {
    constexpr float kNearly = 0.01f;
    left->SetActive(scrollView->horizontalNormalizedPosition() >= kNearly);
    right->SetActive(scrollView->horizontalNormalizedPosition() <= 1 - kNearly);
}

void ShipGrowthUI::ClickItem(Handle<BaseItemData> cell) {
    if (lastItem) lastItem->CancleSelectItem();
    lastItem = Cast<BaseItemDataCanSelect>(cell);
    lastItem->SelectItem();
}

/*
 * Shows item stacks in cells made on the spot or, from five stacks on, in a scrolling list.
 * Closing passes the same stacks to the rewards popup, which is why InitUIData keeps them in
 * bagInfoList.
 */
#include "city/bag/DisplayUseItemUI.h"

#include "city/bag/ItemCells.h"
#include "city/bag/ItemInfoEntity.h"
#include "content/AssetManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(DisplayUseItemUI, contentLess, maskManager, scrollView, CloseFlyItem)

static constexpr size_t kStacksForList = 5;

void DisplayUseItemUI::InitUIData(const Values& parameters) {
    bagInfoList = parameters[0].As<std::vector<Ref<Msg::BagInfo>>>();
    const bool isMany = bagInfoList.size() >= kStacksForList;
    scrollView->Owner().SetActive(isMany);
    if (isMany) return FillCells(scrollView, bagInfoList);
    for (const auto& stack : bagInfoList) {
        const auto object = AssetManager::Instance()->LoadPrefab("Item5_cell")->Instantiate(contentLess);
        maskManager->AddClickArea(object->Rect());
        const auto cell = object->GetComponent<DropItem>();
        // Must be set before a tap: DropItem hands it to its tip, and ShowItem doesn't replace it.
        cell->MaskClickEvent = maskManager->GetClickEvent();
        cell->InitData(*stack);
    }
}

void DisplayUseItemUI::CloseFlyItem() {
    // The stacks are read after this call, so it must leave the object alive.
    CloseImmediate(false);
    Values rewards;
    for (const auto& stack : bagInfoList) rewards.push_back(ItemInfoEntity::Of(stack->id, stack->count));
    UIManager::OpenRewardsTips(rewards);
}

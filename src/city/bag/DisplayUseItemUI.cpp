#include "city/bag/DisplayUseItemUI.h"

#include "city/bag/ItemInfoEntity.h"
#include "msg/bag.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(DisplayUseItemUI, scrollView, CloseFlyItem)
TEMPLATES(DisplayUseItemUI, "OpenBox_win")

void DisplayUseItemUI::InitUIData(const Values& parameters) {
    for (const auto& item : parameters[0].As<std::vector<Ref<Msg::BagInfo>>>())
        items_.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item->id, .count = item->count}));
    FillCells(scrollView, items_);
}

void DisplayUseItemUI::CloseFlyItem() {
    if (IsLeaving()) return;
    CloseImmediate(false);
    UIManager::OpenRewardsTips(items_);
}

#include "hero/campaign/MoppingUpItem.h"

#include "city/bag/ItemCells.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIMaskManager.h"

BIND(MoppingUpItem, title, items)

void MoppingUpItem::ChangeData(int index, const Value& item) {
    title->SetText(LocalizationMgr::GetTextForKey("UI.MoppingTimes", {index + 1}));
    const auto run = item.As<Ref<MoppingItemEntity>>();
    for (const auto& cell : items) {
        cell->MaskClickEvent = run->maskManager->GetClickEvent();
        run->maskManager->AddClickArea(cell->Owner().Rect());
    }
    FillCells(items, run->sweepReward->rewards);
}

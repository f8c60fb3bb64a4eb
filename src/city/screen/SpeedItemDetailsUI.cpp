#include "city/screen/SpeedItemDetailsUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/screen/QuickUseWindow.h"
#include "content/AssetManager.h"

BIND(SpeedItemDetailsUI, content, maskManager)

void SpeedItemDetailsUI::InitUIData(const Values& parameters) {
    maskManager->ClearAllClickArea();
    const auto pick = QuickUseWindow::FindBest(parameters[1].As<int>(), parameters[0].As<int64_t>());
    for (int index = 0; const auto& item : pick) {
        const auto object = AssetManager::Instance()->LoadPrefab("ShowItemName_cell")->Instantiate(content);
        const auto cell = object->GetComponent<ItemInfoDataCell>();
        cell->MaskClickEvent = maskManager->GetClickEvent();
        cell->SetItem(index++, ItemInfoEntity::Of(item->id, item->count));
        maskManager->AddClickArea(object->Rect());
    }
}

#include "hero/titan/skins/TitanSkinActive.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/EventName.h"
#include "core/OvrenUtils.h"
#include "gds/ItemQuickUse.h"
#include "hero/titan/TitanSkin.h"
#include "net/ModelManager.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIManager.h"

BIND(TitanSkinActiveCell, item, activeButton)
BIND(TitanSkinActive, parentTransform)

void TitanSkinActiveCell::ChangeData(int index, const Value& itemId) {
    itemId_ = itemId.As<int>();
    item->SetItem(index, ItemInfoEntity::Of(itemId_, 0));
}

void TitanSkinActiveCell::UpdateItemCount(int count) {
    item->UpdateItemCount(count);
    UIManager::SetButtonInteractableWithGray(activeButton, count == 0);
}

void TitanSkinActive::InitUIData(const Values& parameters) {
    if (parameters[0].Is<Ref<TitanSkin>>())
        activation_ = ItemQuickUseManager::Instance()->GetDataByID(
            parameters[0].As<Ref<TitanSkin>>()->Appearance->GetQuickUseId());
    if (!activation_) return;
    AddEventHandler(EventName::Refresh_BagItemData, &TitanSkinActive::RefreshScrollViewData);
    OvrenUtils::AddItems(activation_->GetQucikUseItem(), parentTransform, items, CellName::TitanSkin_cell);
    for (const auto& [place, item] : items) {
        const auto cell = Cast<TitanSkinActiveCell>(item);
        cell->handlerItemData = {this, &TitanSkinActive::OnItemHandler};
        cell->UpdateItemCount(Model<BagModel>()->GetBagInfoForId(cell->GetItemId())->count);
    }
}

void TitanSkinActive::OnItemHandler(Handle<BaseItemData> cell) {
    Msg::QuickUseItems request;
    request.quickUseId = activation_->GetID();
    request.items.Set(Cast<TitanSkinActiveCell>(cell)->GetItemId(), 1);
    Model<BagModel>()->SendUseItemData(request, [self = Handle(this)] {
        if (self) self->CloseImmediate(false);
    });
}

void TitanSkinActive::RefreshScrollViewData(const Value& bagInfo) {
    if (!bagInfo.Is<Ref<Msg::BagInfo>>()) return;
    if (std::ranges::count(activation_->GetQucikUseItem(), bagInfo.As<Ref<Msg::BagInfo>>()->id) > 0)
        CloseImmediate(false);
}

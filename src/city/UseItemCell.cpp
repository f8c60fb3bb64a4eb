#include "city/UseItemCell.h"

#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "player/BagModel.h"
#include "player/ItemCellEntity.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

BIND(UseItemCell, icon, qulityIcon, itemName, desc, count, price, tips, tipGo, useBtn, batchBtn, buyBtn, ClickUseBtn,
     ClickBatchBtn, ClickBuyBtn)
TEMPLATES(UseItemCell, "UseItem_cell")

void UseItemCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    entity = item.As<Ref<ItemCellEntity>>();
    const auto row = ItemNewManager::Instance()->GetDataByID(entity->bagInfo->id);
    BagModel::SetItemIcon(icon, *row);
    BagModel::SetItemFrame(qulityIcon, *row);
    itemName->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
    desc->SetText(BagModel::GetItemTipsDesc(row->GetId()));
    const std::string label = BagModel::GetItemLabel(*row);
    tipGo->SetActive(!label.empty());
    tips->SetText(label);

    const int held = entity->bagInfo->count;
    count->SetText(held > 0 ? LocalizationMgr::GetTextForKey("UI.HaveCount", {held}) : "");
    useBtn->SetActive(held > 0);
    batchBtn->SetActive(held > 1 && row->GetMultiUse());
    buyBtn->SetActive(held < 1);
    const auto offer = ShopManager::Instance()->GetDataByID(row->GetId());
    if (held < 1 && offer) price->SetText(OvrenUtils::GetStrForNumber(int64_t{offer->GetDiscountPrice()}));
}

void UseItemCell::ClickUseBtn() {
    Model<BagModel>()->SendUseItemData(*entity, 1, /*isBuy=*/false, [self = Handle(this)] {
        if (self) self->handlerItemData(self);
    });
}

void UseItemCell::ClickBatchBtn() { OpenBatchWindow(Mode::Use); }
void UseItemCell::ClickBuyBtn() { OpenBatchWindow(Mode::Buy); }

void UseItemCell::OpenBatchWindow(Mode mode) {
    // Time has gone by since the list was filled.
    if (entity->totalTime > 0) entity->needNum = entity->totalTime - OvrenUtils::GetCurrentSeverTime();
    UIManager::OpenMenuUI(UIName::UI_BuyAndUse, {entity, mode == Mode::Use});
}

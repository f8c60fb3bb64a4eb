#include "hero/campaign/QuickItemCell.h"

#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(QuickItemCell, icon, qulityIcon, itemName, desc, count, price, useBtn, buyBtn, OnClickUse, OnClickUseMoney)

void QuickItemCell::ChangeData(int itemId, const Value&) {
    mIndex = itemId;
    UpdateDes(itemId);
    UpdateItemCount();
}

void QuickItemCell::UpdateDes(int itemId) {
    if (const auto row = ItemNewManager::Instance()->GetDataByID(itemId)) {
        BagModel::SetItemIcon(icon, *row);
        BagModel::SetItemFrame(qulityIcon, *row);
        itemName->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
        desc->SetText(row->GetAddWord() == "na" ? "" : BagModel::GetItemTipsDesc(itemId));
    }
    if (const auto offer = ShopManager::Instance()->GetDataByID(itemId)) costPrice = offer->GetDiscountPrice();
}

void QuickItemCell::UpdateItemCount() {
    const int held = Model<BagModel>()->GetBagInfoForId(mIndex)->count;
    count->SetText(LocalizationMgr::GetTextForKey("UI.HaveCount", {held}));
    useBtn->SetActive(held > 0);
    buyBtn->SetActive(held < 1);
    price->SetText(OvrenUtils::GetStrForNumber(int64_t{costPrice}));
}

void QuickItemCell::OnClickUse() {
    IsQuickBuy = false;
    handlerItemData(this);
}

void QuickItemCell::OnClickUseMoney() {
    if (!IsNotCheckMoney && !Model<ResourceModel>()->IsEnoughMoney(costPrice))
        return UIManager::ShowNoticeByLangueKey("Tips.NoMoney");
    IsQuickBuy = true;
    handlerItemData(this);
}

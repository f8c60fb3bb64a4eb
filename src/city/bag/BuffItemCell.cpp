#include "city/bag/BuffItemCell.h"

#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"

BIND(BuffItemCell, canUse, canBuy, desc, Money, UseBuffItem, BuyBuffItem)

void BuffItemCell::ChangeData(int, const Value& item) {
    if (!ShowItem(item.As<int>())) return;
    desc->SetText(BagModel::GetItemDesc(itemNew->GetId(), 1));
    ItemDetailShow();
}

void BuffItemCell::ItemDetailShow() {
    const int held = Model<BagModel>()->GetBagInfoForId(itemNew->GetId())->count;
    count->SetText(Word("UI.HaveCount", {held}));
    canUse->SetActive(held > 0);
    canBuy->SetActive(held < 1);
    const auto shop = BagModel::GetShopByItemId(itemNew->GetId());
    Money->SetText(shop ? OvrenUtils::GetStrForNumber(shop->GetDiscountPrice()) : "");
}

void BuffItemCell::UseBuffItem() { SendUse(itemNew->GetId(), /*isBuy=*/false); }

void BuffItemCell::BuyBuffItem() {
    if (const auto shop = BagModel::GetShopByItemId(itemNew->GetId()))
        OvrenUtils::OpenPurchaseUi(shop->GetDiscountPrice(),
                                   {this, [this, id = itemNew->GetId()] { SendUse(id, /*isBuy=*/true); }});
}

void BuffItemCell::SendUse(int id, bool isBuy) {
    const auto used = [id, self = Handle(this), window = GetComponentInParents<BaseUI>()] {
        if (window) window->CloseImmediate(false);
        if (self) self->ItemDetailShow();
        OvrenEventManager::SendMessage(EventName::RefreshBuffInterface, id);
    };
    SendOrder(Msg::UseBuffItem{.itemId = id, .count = 1, .isBuy = isBuy}, used);
}

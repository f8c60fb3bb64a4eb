/*
 * Runs the window for buying several pieces of one item. InitUIData must run first, because it
 * loads the item and the price that the other methods read. The chooser calls RefreshShopCount to
 * redraw the total and the description, and BuyShopItem hands the total to the purchase window,
 * whose callback sends the order.
 */
#include "events/shop/BatchBuyUI.h"

#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "events/shop/ShopModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"

BIND(BatchBuyUI, Icon, Quality, Name, Num, Tips, TipsBg, Desc, Money, amount, BuyShopItem)

void BatchBuyUI::InitUIData(const Values& parameters) {
    itemNew = ItemNewManager::Instance()->GetDataByID(parameters[0].As<int>());
    money = parameters[1].As<int>();
    BagModel::SetItemIcon(Icon, *itemNew);
    BagModel::SetItemFrame(Quality, *itemNew);
    TipsBg->SetActive(!itemNew->GetAddWord().empty() && itemNew->GetAddWord() != "na");
    Tips->SetText(Word(itemNew->GetAddWord()));
    Name->SetText(Word(itemNew->GetName()));
    Num->SetText(Word("UI.HaveCount", {Model<BagModel>()->GetBagInfoForId(itemNew->GetId())->count}));

    // Whole pieces that the player can pay for: 250 diamonds at 60 each give 4. A price of 0 gives
    // 0 here instead of a division by zero.
    const int64_t affordable = money > 0 ? Model<ResourceModel>()->GameMoney / money : 0;
    const int onSale =
        parameters.size() > 3 ? std::clamp(parameters[3].As<int>(), 1, kMaxItemsAtOnce) : kMaxItemsAtOnce;
    // The maximum stays at 1 or more, so the chooser's range 1 to most holds even if the player
    // can't afford a single piece.
    const int most = static_cast<int>(std::clamp<int64_t>(affordable, 1, onSale));
    amount->Init(1, most, {this, &BatchBuyUI::RefreshShopCount});
    amount->SetCount(parameters.size() > 2 ? parameters[2].As<int>() : most);
    RefreshShopCount();
}

int64_t BatchBuyUI::Total() const { return int64_t{money} * amount->Count(); }

void BatchBuyUI::RefreshShopCount() {
    Money->SetText(BagModel::GetNeddItemTxt_thou(static_cast<double>(Total()), Model<ResourceModel>()->GameMoney));
    Desc->SetText(ShopModel::GetShopBuyDesc(itemNew->GetId(), Desc, amount->Count()));
}

void BatchBuyUI::BuyShopItem() {
    // The count is copied at the click, so the order matches the total passed along with it.
    OvrenUtils::OpenPurchaseUi(static_cast<int>(Total()),
                               {this, [this, count = amount->Count()] { SendBuyItemData(count); }});
}

void BatchBuyUI::SendBuyItemData(int count) {
    // The notice also tells players who have closed the window before the response.
    const auto bought = [self = Handle(this), count, item = itemNew] {
        UIManager::ShowNoticeByLangueKey("Tips.BuyItemTips", {count, Word(item->GetName())});
        if (self) self->CloseImmediate(false);
    };
    SendOrder(Msg::BuyItem{.id = itemNew->GetId(), .count = count}, bought);
}

/*
 * Shows the items for diamonds shelf by shelf and opens the window to buy them. InitUIData notes
 * which item is wanted and fetches the goods; GetShopItemID stores them and then opens either the
 * purchase or a shelf. The goods of all shelves stay in shopitem, and OnShelf picks those of one
 * shelf, so changing shelves needs no request. Later refreshes go through AskAgain, which keeps
 * the current shelf.
 */
#include "events/shop/tabs/ShopHotUIInfo.h"

#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "gds/Shop.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/RedPointToggle.h"
#include "ui/windows/UIManager.h"

BIND(ShopHotUIInfo, loopScrollRectHot, points)
BIND(HotShopCell, Prica, Restrict, OpenBuyWindows)

static void OpenPurchase(const Msg::ShopItem& good, int count) {
    Values order{good.Id, good.Price, count};
    // The number left is added for limited goods only, so the order has three values or four.
    if (good.LimitMax > 0) order.push_back(good.LimitLeft);
    UIManager::OpenMenuUI(UIName::UI_BatchBuy_win, order);
}

void ShopHotUIInfo::OnCreate() {
    // Counts from 1 to match HotShopType, so the toggles must stand in the order of that enum.
    for (int shelf = 1; const auto& point : points) {
        point->Index = shelf++;
        point->OnToggleAction = {this, &ShopHotUIInfo::OnToggle};
    }
    OvrenEventManager::RegisterMessage(EventName::Close_UI, this, &ShopHotUIInfo::OnWindowClosed);
    CallEvery(1, &ShopHotUIInfo::FollowDay);
    Model<ShopModel>()->RegisterDataNotify({this, &ShopHotUIInfo::FollowOffers});
}

void ShopHotUIInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    // The first parameter is the tab. [1, 205] seeks item 205 on its shelf; [1, 205, 3] also asks
    // to buy three of it.
    sought_ = parameters.size() > 1 ? parameters[1].As<int>() : 0;
    if (parameters.size() > 2) {
        quickBuyItemId = parameters[1].As<int>();
        quickBuyItemCount = parameters[2].As<int>();
    }
    ShopModel::GetShopListData({this, &ShopHotUIInfo::GetShopItemID});
}

void ShopHotUIInfo::GetShopItemID(const Ref<Msg::ShopList>& goods) {
    // Must come first, because ShowFirstShelf reads the stored goods.
    TakeGoods(*goods);
    Ref<Msg::ShopItem> wanted;
    for (const auto& good : goods->Items)
        if (quickBuyItemId != 0 && good->Id == quickBuyItemId) wanted = good;
    if (!wanted) return ShowFirstShelf();
    // Cleared once used, so that showing the tab again doesn't open the same purchase again.
    quickBuyItemId = 0;
    if (ItemNewManager::Instance()->GetDataByID(wanted->Id)) OpenPurchase(*wanted, quickBuyItemCount);
}

void ShopHotUIInfo::ShowFirstShelf() {
    const auto row = ShopManager::Instance()->GetDataByID(sought_);
    const int shelf = row ? row->GetItemType() : static_cast<int>(HotShopType::ShopSpeed);
    // Shelf 1 has index 0. An item type without a toggle makes at() throw.
    points.at(shelf - 1)->SetOn(true);
    GetHotToggle(shelf);
    const auto goods = OnShelf(shelf);
    // Searches the same filtered and sorted list that fills the page, so the position fits the
    // cells: the third item gives index 2.
    const auto place = std::ranges::find(goods, sought_, [](const auto& good) { return good->offer->Id; });
    if (place != goods.end()) loopScrollRectHot->ScrollToShowIndex(static_cast<int>(place - goods.begin()));
}

// Fetches the goods again when the window for buying several pieces has closed, because fewer pieces of the limited
// goods may be left.
void ShopHotUIInfo::OnWindowClosed(const Value& window) {
    if (Owner().IsActiveInScene() && window.As<std::string>() == UIName::UI_BatchBuy_win) AskAgain();
}

// Fetches the goods again at midnight, when the limited goods are available in full.
void ShopHotUIInfo::FollowDay() {
    if (Owner().IsActiveInScene() && !shopitem.empty() && midnight_.IsPast()) AskAgain();
}

// Fetches the goods again after a push. The request at midnight may have come too early, because the server's day may
// begin a moment after this device's.
void ShopHotUIInfo::FollowOffers() {
    if (Owner().IsActiveInScene() && !shopitem.empty()) AskAgain();
}

void ShopHotUIInfo::AskAgain() {
    // Moved on before the answer is there, otherwise FollowDay would see a past midnight and ask
    // again at each call.
    midnight_ = Countdown::ToMidnight();
    ShopModel::GetShopListData({this, [this](const Ref<Msg::ShopList>& goods) {
                                    TakeGoods(*goods);
                                    // Reads shelf_ when the answer arrives, so a shelf chosen in
                                    // the meantime is the one filled.
                                    FillCells(loopScrollRectHot, OnShelf(shelf_));
                                }});
}

void ShopHotUIInfo::OnToggle(bool IsOpen, int index) {
    if (IsOpen) GetHotToggle(index);
}

void ShopHotUIInfo::TakeGoods(const Msg::ShopList& goods) {
    midnight_ = Countdown::ToMidnight();
    shopitem.clear();
    // The seconds left count from the answer, so they become an end here. Converted in the cell,
    // they would start anew at each filling.
    for (const auto& good : goods.Items)
        shopitem.push_back(MakeRef(HotShopItem{good, Countdown::In(good->LeftSeconds)}));
    // A fixed order by id keeps the goods in place from one answer to the next.
    std::ranges::stable_sort(shopitem, {}, [](const auto& good) { return good->offer->Id; });
}

void ShopHotUIInfo::GetHotToggle(int hotShopType) {
    shelf_ = hotShopType;
    loopScrollRectHot->ClearCells();
    FillCells(loopScrollRectHot, OnShelf(shelf_));
}

std::vector<Ref<HotShopItem>> ShopHotUIInfo::OnShelf(int hotShopType) const {
    std::vector<Ref<HotShopItem>> shelf;
    for (const auto& good : shopitem) {
        const auto row = ShopManager::Instance()->GetDataByID(good->offer->Id);
        // An item without a row has no shelf, so it is logged and appears on none.
        if (!row)
            LogError("shop表中不存在id：{}", good->offer->Id);
        else if (row->GetItemType() == hotShopType)
            shelf.push_back(good);
    }
    return shelf;
}

void HotShopCell::ChangeData(int, const Value& item) {
    shopItem = item.As<Ref<HotShopItem>>()->offer;
    ends_ = item.As<Ref<HotShopItem>>()->ends;
    ShowItem(shopItem->Id);
    Prica->SetText(OvrenUtils::GetStrForNumber(int64_t{shopItem->Price}));
    const std::string left = OvrenUtils::OutOf(shopItem->LimitLeft, shopItem->LimitMax);
    Restrict->SetText(shopItem->LimitMax > 0 ? Word("UI.Purchase", {left}) : "");
    // The cell may have counted down for another item before, and that call must not write over
    // this item's limit.
    CancelCall(&HotShopCell::CountDown);
    if (ends_.IsOver()) return;
    CallEvery(1, &HotShopCell::CountDown, 1);
    // Shows the time at once. It replaces the text of the limit, so an item with both shows its
    // time.
    CountDown();
}

void HotShopCell::CountDown() {
    if (ends_.IsOver()) return CancelCall(&HotShopCell::CountDown);
    Restrict->SetText(OvrenUtils::GetTimeString(ends_.Left(), OvrenUtils::kAllUnits));
}

void HotShopCell::OpenBuyWindows() { OpenPurchase(*shopItem, 1); }

/*
 * Lists the offers of an exchange activity and passes on the trade that the player picks.
 * UpdateExchangeData takes the offers from ActivityModel, sorts them and fills the list; each cell
 * then works out whether the ship's level and the costs are met, and both its button and its
 * answer to a tap follow from these two flags. An accepted tap travels back through the list's
 * handler to OnExchangeItem, which hands it to the model. While the panel is registered, a change
 * of the exchange data rebuilds the list, and a change of the bag only redraws the cells.
 */
#include "events/activities/panels/ActivityType18InfoUI.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ExchangeItem, item)
BIND(ActivityType18InfoCell, items, exchangeItem, nameText, exchangeCountText, exchangeButton, OnExchange)
BIND(ActivityType18InfoUI, title, scrollRect, markGo, OnSetMark)

static std::string InRedUnless(bool isEnough, int number) {
    return isEnough ? std::to_string(number) : OvrenUtils::GetStringWithSpecialColor(number, "#ff0000");
}

// ---- An item that an offer costs or gives

void ExchangeItem::InitItem(int id, int count) {
    itemId = id;
    needCount = count;
    item->SetItem(0, ItemInfoEntity::Of(id, count));
}

// InitItem must run first, because the item and the amount needed come from there. With 3 pieces
// in the bag and 5 needed, the text is "3/5" with the 3 in red, and CouldChange is false.
void ExchangeItem::UpdateCountColor() {
    const int have = Model<BagModel>()->GetBagInfoForId(itemId)->count;
    CouldChange = have >= needCount;
    item->CountText()->SetText(InRedUnless(CouldChange, have) + "/" + std::to_string(needCount));
}

void ExchangeItem::HideItemCount() { item->CountText()->Owner().SetActive(false); }

// ---- An offer in the list

void ActivityType18InfoCell::ChangeData(int /*index*/, const Value& item) {
    exchangeData = item.As<Ref<Msg::ExchangeData>>();
    // The order matters: InitExchangeCount reads IsShipLev and IsExchangeEnable, which the two
    // calls before it set.
    InitCondition();
    InitExchange();
    InitExchangeCount();
}

void ActivityType18InfoCell::InitCondition() {
    IsShipLev = Model<BuildingInfoModel>()->GetShipLevel() >= exchangeData->needShipLv;
    nameText->SetText(Word("UI.DropActivityExchange", {exchangeData->needShipLv}));
    nameText->Owner().SetActive(!IsShipLev);
}

void ActivityType18InfoCell::InitExchange() {
    auto costs = exchangeData->items;
    // An id of 0 marks an unused place. Dropping it from the copy lets the real costs move up: ids
    // 5, 0, 7 fill the first two widgets and hide the rest.
    std::erase_if(costs, [](const auto& cost) { return cost->id == 0; });
    IsExchangeEnable = true;
    for (size_t i = 0; i < items.size(); ++i) {
        items[i]->Owner().SetActive(i < costs.size());
        if (i >= costs.size()) continue;
        items[i]->InitItem(costs[i]->id, costs[i]->count);
        items[i]->UpdateCountColor();
        // A single cost that the player can't pay turns the flag off for the whole offer.
        IsExchangeEnable &= items[i]->CouldChange;
    }
    exchangeItem->InitItem(exchangeData->targetItem->id, exchangeData->targetItem->count);
}

// If the main ship's level is too low, the button only looks grey: a tap still shows the reason.
void ActivityType18InfoCell::InitExchangeCount() {
    const int left = std::max(0, exchangeData->exchangeCount);
    exchangeCountText->SetText(Word("UI.TextAndRest", {Word("UI.ResidualExchangeTimes"), InRedUnless(left > 0, left)}));
    // With 2 trades left, enough items and too low a ship, this condition holds and the next one
    // does not.
    exchangeButton->SetInteractable(left > 0 && (IsExchangeEnable || !IsShipLev));
    UIManager::SetButtonInteractable(exchangeButton, left > 0 && IsExchangeEnable && IsShipLev);
}

void ActivityType18InfoCell::OnExchange() {
    if (!IsShipLev) return UIManager::ShowNoticeByLangueKey("Tips.DropActivityLevelLow");
    if (!IsExchangeEnable) return;
    if (exchangeData->exchangeCount < 1) return UIManager::ShowNoticeByLangueKey("Tips.DropActivityNumberLow");
    handlerItemData(Handle(this));
}

// ---- The panel with all offers

void ActivityType18InfoUI::ShowActivity() {
    UpdateCheckMark();
    // OnDisable keeps the registrations while another window covers the panel, so they may still
    // stand when the panel is shown again. Removing them first keeps each handler registered once.
    OnUnRegister();
    OvrenEventManager::RegisterMessage(EventName::ExchangeDataUpdate, this, &ActivityType18InfoUI::UpdateExchangeData);
    // Refreshes the offers when the bag changes, because the push about the bag may come after the response to the
    // trade.
    OvrenEventManager::RegisterMessage(EventName::Refresh_BagItemData, this, &ActivityType18InfoUI::RefreshOffers);
    title->InitTitle(activityInfo);
    UpdateExchangeData();
}

void ActivityType18InfoUI::UpdateCheckMark() {
    markGo->SetActive(Model<ActivityModel>()->GetIsMarked(activityInfo->id));
}

void ActivityType18InfoUI::UpdateExchangeData() {
    const auto exchange = Model<ActivityModel>()->GetExchangeData(activityInfo->id);
    if (!exchange) return scrollRect->ClearCells();
    auto offers = exchange->serverData->exchangeList;
    std::ranges::stable_sort(offers, {}, [](const auto& offer) {
        // False sorts before true, so offers that are used up go last; the others follow the ship
        // level they need, then their index. Offers with 0 left at level 1, 3 left at level 5 and
        // 1 left at level 2 appear as level 2, level 5, level 1.
        return std::tuple(offer->exchangeCount == 0, offer->needShipLv, offer->index);
    });
    scrollRect->RegisterHandler({this, &ActivityType18InfoUI::OnExchangeItem});
    FillCells(scrollRect, offers);
}

// The order of the offers does not depend on the bag, so no new sort is needed here.
void ActivityType18InfoUI::RefreshOffers() { scrollRect->RefreshCellsInPlaying(); }

void ActivityType18InfoUI::OnExchangeItem(Handle<BaseItemData> item) {
    Model<ActivityModel>()->GetExchangeData(activityInfo->id, Cast<ActivityType18InfoCell>(item)->exchangeData->id);
}

void ActivityType18InfoUI::OnSetMark() {
    Model<ActivityModel>()->SetCheckMark(activityInfo->id);
    UpdateCheckMark();
}

void ActivityType18InfoUI::OnDisable() {
    // Unregisters only if the panel itself is hidden; if another window covers it, its updates go on.
    if (!Owner().IsActive()) OnUnRegister();
}

void ActivityType18InfoUI::OnUnRegister() {
    OvrenEventManager::UnRegisterMessage(EventName::ExchangeDataUpdate, this,
                                         &ActivityType18InfoUI::UpdateExchangeData);
    OvrenEventManager::UnRegisterMessage(EventName::Refresh_BagItemData, this, &ActivityType18InfoUI::RefreshOffers);
}

/*
 * Shows the goods that officers can order, with the alliance's funds, and in a second window the
 * orders already made. Both windows ask AllianceModel for data and fill their lists when the
 * answer arrives. The order window asks again when it resumes and when the model reports a change.
 */
#include "alliance/services/AllianceShopSupplement.h"

#include "alliance/services/AllianceShopCell.h"
#include "core/OvrenUtils.h"
#include "gds/ItemNew.h"
#include "gds/LeagueShop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/TimeSince.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceShopSupplement, AllianceScore, LoopScroll, OpenSupplementItem)
BIND(AllianceShopSupplementRecord, LoopScroll, noOrders)
BIND(AllianceItemShopRecordCell, Desc, TimeDesc)

void AllianceShopSupplement::InitUIData(const Values&) {
    // The RefreshDisplayInterface event closes this window instead of redrawing it.
    AddEventHandler(EventName::RefreshDisplayInterface, &AllianceShopSupplement::CloseDisplayInterface);
    Refresh();
    Model<AllianceModel>()->Follow({this, &AllianceShopSupplement::Refresh});
}

// Refreshes the list of goods, because the player may have ordered some in the window above this one.
void AllianceShopSupplement::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void AllianceShopSupplement::Refresh() {
    AllianceScore->SetText(OvrenUtils::GetStrForNumber(int64_t{Model<AllianceModel>()->GetAllianceInfo()->Score}));
    AllianceModel::GetAllianceShopData({this, &AllianceShopSupplement::GetAllianceShopInfo});
}

// Starts from all goods on offer, not from the stock, so that goods that have run out can still be
// ordered. Goods without an entry in `stock` get a count of 0.
void AllianceShopSupplement::GetAllianceShopInfo(const std::map<int, int>& stock) {
    std::vector<AllianceShop> lines;
    for (const auto& goods : AllianceModel::AllianceShopDataInfo()) {
        const auto held = stock.find(goods->GetID());
        lines.push_back({goods, held == stock.end() ? 0 : held->second});
    }
    // Orders the rows by ID, so they keep their places when the stock changes.
    std::ranges::stable_sort(lines, {}, [](const AllianceShop& line) { return line.leagueShop->GetID(); });
    FillCells(LoopScroll, lines);
}

void AllianceShopSupplement::OpenSupplementItem() { UIManager::OpenMenuUI(UIName::UI_AllianceItemBuyLog_win); }

// ---- The list of past orders ----

void AllianceShopSupplementRecord::InitUIData(const Values&) {
    // Hidden until the answer arrives; otherwise the window could claim that there are no orders
    // while they are still loading.
    noOrders->SetActive(false);
    AllianceModel::GetShopSupplementRecord({this, &AllianceShopSupplementRecord::GetSupplementRecord});
}

void AllianceShopSupplementRecord::GetSupplementRecord(const std::vector<AllianceModel::Order>& orders) {
    noOrders->SetActive(orders.empty());
    FillCells(LoopScroll, orders);
}

void AllianceItemShopRecordCell::ChangeData(int, const Value& item) {
    const auto order = item.As<AllianceModel::Order>();
    // The order's `itemId` is the ID of a row in the shop's table, and that row leads to the item
    // itself. If either lookup finds nothing, the text is shown with an empty name.
    const auto row = LeagueShopManager::Instance()->GetDataByID(order->itemId);
    const auto goods = row ? ItemNewManager::Instance()->GetDataByID(row->GetItemId()) : nullptr;
    Desc->SetText(LocalizationMgr::GetTextForKey(
        "UI.SupplementaryRecord",
        {order->name, order->count, goods ? LocalizationMgr::GetTextForKey(goods->GetName()) : ""}));
    TimeSince::Show(*TimeDesc, order->time);
}

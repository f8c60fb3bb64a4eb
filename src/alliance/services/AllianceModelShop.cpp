// The part of AllianceModel about the goods that an alliance sells to its members.
#include "alliance/members/AllianceModel.h"
#include "gds/LeagueShop.h"
#include "net/ServerRequests.h"

// Hands the stock to the caller as a map from item id to count and keeps no copy in the model. If
// an id is repeated, the last count wins.
void AllianceModel::GetAllianceShopData(Answer<std::map<int, int>> arrived) {
    FetchFromServer<Msg::AllianceShopInfo>(Msg::OpenAllianceShop{}, [arrived](const Ref<Msg::AllianceShopInfo>& info) {
        std::map<int, int> stock;
        for (const auto& item : info->items) stock[item->id] = item->count;
        arrived(stock);
    });
}

// Lists the goods from the table alone, whether in stock or not; the counts come from
// GetAllianceShopData.
std::vector<AllianceModel::Goods> AllianceModel::AllianceShopDataInfo() {
    std::vector<Goods> all;
    for (const auto& [id, goods] : LeagueShopManager::Instance()->GetAllDataDict()) all.push_back(goods);
    return all;
}

void AllianceModel::GetShopSupplementRecord(Answer<std::vector<Order>> arrived) {
    FetchFromServer<Msg::AllianceShopRecordInfo>(Msg::GetAllianceShopRecord{},
                                                 [arrived](const Ref<Msg::AllianceShopRecordInfo>& info) {
                                                     const auto now =
                                                         static_cast<int32_t>(OvrenUtils::GetCurrentSeverTime());
                                                     // Turns each record's time into its age, against one
                                                     // common `now`: at 1000, a time of 940 becomes 60.
                                                     // This overwrites the received records, so it must
                                                     // happen just once per answer.
                                                     for (const Order& order : info->records)
                                                         order->time = now - order->time;
                                                     arrived(info->records);
                                                 });
}

// No stock is changed locally, here or in OrderShopItem. A caller that shows counts has to fetch
// them again, for example in `done`.
void AllianceModel::BuyShopItem(int id, int count, Action done) {
    SendOrder(Msg::BuyItemFromAllianceShop{.id = id, .count = count}, std::move(done));
}

void AllianceModel::OrderShopItem(int id, int count, Action done) {
    SendOrder(Msg::AddItemToAllianceShop{.id = id, .count = count}, std::move(done));
}

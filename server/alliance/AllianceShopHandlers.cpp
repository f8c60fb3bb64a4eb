// The shop in which an alliance sells goods to its members. Officers restock it from the alliance's funds.
#include "gds/LeagueShop.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/events/Tasks.h"

namespace server {

namespace {

const ActionCounter shopping(TaskKindId::ShopWithHonour);

constexpr int kUsualStock = 3;
constexpr size_t kMaxOrders = 50;

Ref<Ovren::GDS::LeagueShop> FindGoods(int id, int count) {
    const auto goods = LeagueShopManager::Instance()->GetDataByID(id);
    Require(goods && count > 0, "ErrorCode_NoSuchThing");
    return goods;
}

int32_t& StockOf(const Alliance& alliance, World& world, int id) {
    auto& items = world.Get<Msg::AllianceShopInfo>(alliance.Id()).items;
    if (const auto item = FindWith(items, &Msg::ItemData::id, id)) return item->count;
    items.push_back(MakeRef(Msg::ItemData{.id = id}));
    return items.back()->count;
}

// Returns whether bots restock the shop. They go on after they have let a player lead. In an alliance that a player has
// founded, officers order all goods.
bool IsKeptByBots(const Alliance& alliance) {
    return IsNeighbour(alliance.Where(), alliance.Leader()) || IsNeighbour(alliance.Where(), alliance.Read().founder);
}

void FillUp(World& world, int64_t alliance) {
    for (const auto& [id, goods] : LeagueShopManager::Instance()->GetAllDataDict()) {
        int32_t& stock = StockOf(Alliance(world, alliance), world, id);
        stock = std::max(stock, kUsualStock);
    }
}

const Timer officersOrder("OfficersOrder", [](World& world, int64_t alliance) {
    if (world.Has<AllianceRecord>(alliance)) FillUp(world, alliance);
});

}  // namespace

static const AllianceFact shopCount([](const Alliance& alliance) {
    int count = 0;
    for (const auto& item : alliance.Where().Read<Msg::AllianceShopInfo>(alliance.Id()).items) Add(count, item->count);
    return [count](Player&, Msg::AllianceInfo& seen) { seen.shopCount = count; };
});

// Restocks the shop if an update has brought goods that it has never had.
static const OnMember shopIsOpen([](Player& player) {
    const Alliance alliance = Alliance::Of(player);
    const bool hasNewGoods = player.world.Get<Msg::AllianceShopInfo>(alliance.Id()).items.size() <
                             LeagueShopManager::Instance()->GetAllDataDict().size();
    if (hasNewGoods && IsKeptByBots(alliance)) FillUp(player.world, alliance.Id());
});

// ---- Requests of clients

static const Handler onOpenAllianceShop([](Player& player, const Msg::OpenAllianceShop&) {
    return player.world.Get<Msg::AllianceShopInfo>(Alliance::Of(player).Id());
});

static const Handler onBuyItemFromAllianceShop([](Player& player, const Msg::BuyItemFromAllianceShop& request) {
    static constexpr int kOrdersAfter = 4 * 3600;
    const Alliance alliance = Alliance::Of(player);
    const auto goods = FindGoods(request.id, request.count);
    int32_t& stock = StockOf(alliance, player.world, request.id);
    Require(stock >= request.count, "ErrorCode_NoSuchThing");
    auto& honour = player.Get<Msg::PlayerInfo>().allianceScore;
    Require(honour >= int64_t{goods->GetHonor()} * request.count, "ErrorCode_NotEnoughHonor");
    honour -= goods->GetHonor() * request.count;
    stock -= request.count;
    Bag(player).Give(goods->GetItemId(), request.count);
    shopping.Count(player, request.count);
    if (IsKeptByBots(alliance)) officersOrder.Start(player.world, alliance.Id(), player.Now() + kOrdersAfter);
    alliance.Tell();
});

static const Handler onAddItemToAllianceShop([](Player& player, const Msg::AddItemToAllianceShop& request) {
    const Alliance alliance = Alliance::WithRight(player, Alliance::Right::Shop);
    const auto goods = FindGoods(request.id, request.count);
    int32_t& funds = alliance.Get().funds;
    Require(funds >= int64_t{goods->GetScore()} * request.count, "ErrorCode_NotEnoughFunds");
    funds -= goods->GetScore() * request.count;
    StockOf(alliance, player.world, request.id) += request.count;
    const std::string name = NameOf(player.world, player.uid);
    alliance.Log(Alliance::Event::Ordered, {name, std::to_string(request.count), std::to_string(goods->GetItemId())});

    auto& orders = player.world.Get<Msg::AllianceShopRecordInfo>(alliance.Id()).records;
    orders.insert(
        orders.begin(),
        MakeRef(Msg::AllianceShopRecord{
            .name = name, .itemId = request.id, .count = request.count, .time = static_cast<int32_t>(player.Now())}));
    if (orders.size() > kMaxOrders) orders.pop_back();
    alliance.Tell();
});

// Returns the officers' orders of goods for the shop. The server stores the time of each order, but clients get the
// seconds since the order.
static const Handler onGetAllianceShopRecord([](Player& player, const Msg::GetAllianceShopRecord&) {
    Msg::AllianceShopRecordInfo shown;
    for (const auto& order : player.world.Get<Msg::AllianceShopRecordInfo>(Alliance::Of(player).Id()).records) {
        shown.records.push_back(MakeRef<Msg::AllianceShopRecord>(*order));
        shown.records.back()->time = static_cast<int32_t>(player.Now()) - order->time;
    }
    return shown;
});

}  // namespace server

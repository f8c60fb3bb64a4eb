#include "gds/ItemNew.h"
#include "rules/ItemId.h"
#include "rules/Prices.h"
#include "server/city/Bag.h"

namespace server {

namespace {

struct Price {
    int type, each;
};

// Items that lie unused in many bags. For two days of each week, players can sell them at these special prices.
constexpr struct {
    int item;
    Price price;
} kLeftovers[] = {{ItemId::MoveBeginner, {0, 20}},
                  {ItemId::Extinguisher, {1, 20000}},
                  {ItemId::RepairRampart, {2, 20000}},
                  {ItemId::SpeedUpMarch25, {3, 10000}},
                  {ItemId::RepairAllianceBuilding, {4, 10000}}};
constexpr int64_t kFirstOffers = 3 * kDay, kOfferInterval = 7 * kDay, kOffersLast = 2 * kDay;

const Timer offersCome("SaleOffers", [](Player& player, int64_t) {
    const auto end = static_cast<int32_t>(player.Now() + kOffersLast);
    auto& offers = player.Get<Msg::ItemSellingList>().items;
    offers.clear();
    for (const auto& [item, price] : kLeftovers)
        offers.push_back(MakeRef(Msg::ItemSellingInfo{item, end, price.type, price.each}));
    offersCome.Start(player, 0, player.Now() + kOfferInterval);
});

// Returns the price that the player gets for selling an item. If a special offer is running for the item, its price
// counts instead of that in the table.
Price SalePriceOf(Player& player, int item) {
    for (const auto& offer : player.Get<Msg::ItemSellingList>().items)
        if (offer->id == item && player.Now() < offer->endTime) return {offer->priceType, offer->price};
    const auto row = ItemNewManager::Instance()->GetDataByID(item);
    Require(row && row->GetIsRecovery() && row->GetRecoveryPrice().size() > 1, "ErrorCode_NoSuchThing");
    Require(Bag(player).IsUseless(item), "ErrorCode_NotOpen");
    return {row->GetRecoveryPrice()[0], row->GetRecoveryPrice()[1]};
}

}  // namespace

static const Mirror<Msg::ItemSellingList> offers;

static const OnEnter awaitOffers([](Player& player) { offersCome.StartOnce(player, 0, player.Now() + kFirstOffers); });

static const Handler onSellItem([](Player& player, const Msg::SellItem& request) {
    const Price price = SalePriceOf(player, request.id);
    const int64_t sum = int64_t{price.each} * request.count;
    Require(ItemOfPriceType(price.type) != 0 && sum <= INT32_MAX, "ErrorCode_NoSuchThing");
    Bag(player).Take(request.id, request.count);
    Bag(player).Give(ItemOfPriceType(price.type), static_cast<int>(sum));
    return Msg::DropItems{};
});

}  // namespace server

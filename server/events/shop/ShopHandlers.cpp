// The shop: its offers for real money, those for diamonds, and their purchase.
#include <chrono>

#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "rules/Offers.h"
#include "rules/RewardRules.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/events/shop/Purchases.h"
#include "server/hero/Titan.h"
#include "server/host/Phrases.h"
#include "server/world/fights/Reports.h"

namespace server {

namespace {

using Offer = Ovren::GDS::RechargeGift;

// Groups of offers, with their numbers in the column GiftType of the table RechargeGift. kAfterLosses is for players
// who have lost a battle as defenders.
enum OfferGroup { kDiamondPacks = 0, kGiftPacks = 1, kDailyPacks = 3, kAfterLosses = 8 };

// On weekends the shop also lists offers of the operator. Such an offer is made from a row of the table RechargeGift,
// but has an id that isn't in the table. So the client can't look up its name, contents and pictures, and gets them
// with the offer.
constexpr int kOperatorsOffers = 100'000;  // the id of an operator's offer is that of its row plus this number
// In seconds: the length of a week, and the time from its beginning until Saturday and until Monday. Weeks are counted
// from 1970, and so begin on Thursday.
constexpr int64_t kWeek = 7 * kDay, kSaturday = 2 * kDay, kMonday = 4 * kDay;

Ref<Offer> FindOffer(int id) { return RechargeGiftManager::Instance()->GetDataByID(id % kOperatorsOffers); }

// The ids of the offers that the player has bought, one entry for each time.
struct BoughtOffers {
    std::vector<int> ever, today, inMonth;
    int month = 0;  // the month of the purchases in `inMonth`, counted from the year 0
    BOUND_RECORD(BoughtOffers)
};
BIND(BoughtOffers, ever, today, inMonth, month)

// Returns the player's purchases. At the first call in a month, forgets those of the month before.
BoughtOffers& BoughtBy(Player& player) {
    using namespace std::chrono;
    auto& bought = player.Get<BoughtOffers>();
    const year_month_day today(floor<days>(sys_seconds(seconds(player.Now()))));
    const int month = static_cast<int>(today.year()) * 12 + static_cast<int>(static_cast<unsigned>(today.month()));
    if (std::exchange(bought.month, month) != month) bought.inMonth.clear();
    return bought;
}

// Returns how often the player has bought the offer in the time for which its limit holds: a day, a month or for ever.
int TimesBought(Player& player, const Offer& offer) {
    const auto& bought = BoughtBy(player);
    if (IsLimitOfMonth(offer.GetLimit())) return static_cast<int>(std::ranges::count(bought.inMonth, offer.GetID()));
    const bool isDaily =
        offer.GetGiftType() == kDailyPacks || offer.GetGiftType() == kAfterLosses || offer.GetIsGmtools();
    return static_cast<int>(std::ranges::count(isDaily ? bought.today : bought.ever, offer.GetID()));
}

// Returns the seconds since the offer was listed for the first time in this world; a negative number if it hasn't been
// yet.
int64_t SinceOpening(Player& player, const Offer& offer) {
    return player.Now() - WorldBirth(player.world) - std::max(offer.GetOpenServiceDay() - 1, 0) * kDay;
}

// Returns whether the player can use all items of the offer. An offer whose items are all for larger ships isn't useful
// yet.
bool IsUseful(Player& player, const Offer& offer) {
    const auto items = RewardRules::ItemsFor(offer.GetDropShow(), City(player).ShipLevel());
    const auto isForLater = [](const auto& item) { return item.size() > 2; };
    if (items.empty() && std::ranges::any_of(offer.GetDropShow(), isForLater)) return false;
    return std::ranges::none_of(items, [&](const auto& item) {
        if (item[0] == 0) return false;  // no item
        const bool isPlating = ItemEffect::Of(item[0]).first == ItemEffectId::TitanSkin;
        return isPlating ? Titan(player).CanWear(item[0]) : Bag(player).IsUseless(item[0]);
    });
}

// Returns whether the operator's offer is listed in this week: they take turns. Weeks are counted from 1970.
bool IsOfWeek(const Offer& offer, int64_t week) {
    std::vector<int> offers;
    for (const auto& [id, row] : RechargeGiftManager::Instance()->GetAllDataDict())
        if (row->GetIsGmtools()) offers.push_back(id);
    return offers.at(week % std::ssize(offers)) == offer.GetID();
}

// Returns whether the shop lists the offer for the player at this time. Only the list depends on this: an order that
// was given in time can arrive later. `MotherShipLevel` is the level of the main ship that ends an offer for new
// players. An offer with `LastHour` is listed for so many hours, and again each `WaitTime` days.
bool IsInSeason(Player& player, const Offer& offer) {
    const int64_t now = player.Now(), since = SinceOpening(player, offer);
    const int64_t round = offer.GetWaitTime() > 0 ? since % (offer.GetWaitTime() * kDay) : since;
    if (since < 0 || (offer.GetLastHour() > 0 && round >= offer.GetLastHour() * int64_t{3600})) return false;
    if (offer.GetMotherShipLevel() > 0 && City(player).ShipLevel() >= offer.GetMotherShipLevel()) return false;
    if (!IsUseful(player, offer)) return false;
    return !offer.GetIsGmtools() || (now % kWeek >= kSaturday && now % kWeek < kMonday && IsOfWeek(offer, now / kWeek));
}

bool IsOnSale(Player& player, const Offer& offer) {
    if (offer.GetLimit() > 0 && TimesBought(player, offer) >= offer.GetLimit()) return false;
    const auto before = RechargeGiftManager::Instance()->GetDataByID(offer.GetPreID());
    return !before || TimesBought(player, *before) > 0;
}

int ListOf(const Offer& offer) {
    switch (offer.GetGiftType()) {
        case kDiamondPacks: return OfferList::Diamonds;
        case kGiftPacks: return OfferList::Gifts;
        case kDailyPacks: return OfferList::Daily;
        default: return 0;
    }
}

void DescribeOperators(Msg::RechargeGiftInfo& listed, const Offer& row, bool isArabic) {
    constexpr int kIcon =
        4;  // picture of all operators' offers on the main screen: its id in the table RechargeGiftEdit
    listed.Id = kOperatorsOffers + row.GetID();
    listed.IsGmtGift = true;
    listed.Name = PhraseFor(row.GetRechargeGiftName(), isArabic);
    listed.RechargeId = row.GetID();
    listed.ShowLevel = row.GetOrder();
    listed.BaseMoney = row.GetNormalDiamond();
    listed.ExtraMoney = row.GetExtraDiamond();
    for (const auto& item : row.GetDropShow())
        listed.Items.push_back(MakeRef(Msg::GiftItem{item.at(0), item.at(1), static_cast<int>(listed.Items.size())}));
    listed.BannerId = row.GetID();
    listed.Offer = row.GetDiscountShow();
    listed.Tag = row.GetSmallIconType();
    listed.iconId = kIcon;
    listed.giftLevel = 1;
}

Msg::RechargeGiftListS2C ListOffers(Player& player, int list) {
    Msg::RechargeGiftListS2C answer{.ShopType = list};
    const int64_t week = player.Now() / kWeek * kWeek;
    for (const auto& [id, offer] : RechargeGiftManager::Instance()->GetAllDataDict()) {
        if (list == 0 || ListOf(*offer) != list || !IsInSeason(player, *offer) || !IsOnSale(player, *offer)) continue;
        const auto listed = MakeRef(Msg::RechargeGiftInfo{.Id = id});
        if (offer->GetLimit() > 0) listed->LeftBuyTimes = offer->GetLimit() - TimesBought(player, *offer);
        if (offer->GetIsGmtools()) {
            listed->LeftSec = player.world.Left(week + kMonday);
            DescribeOperators(*listed, *offer, IsArabic(player.Get<Msg::PlayerInfo>().Langue));
        }
        answer.List.push_back(listed);
    }
    return answer;
}

}  // namespace

static const ActionCounter shopping(TaskKindId::Shop);

// ---- Offers for real money

static const Handler onRechargeGiftList([](Player& player, const Msg::RechargeGiftListC2S& request) {
    return ListOffers(player, request.ShopType);
});

static void TellOffers(Player& player) {
    player.Push(ListOffers(player, OfferList::Gifts));
    player.Push(ListOffers(player, OfferList::Daily));
}

static const OnEnter tellOffers(TellOffers);

static const OnNewDay offerAgain([](Player& player) {
    player.Get<BoughtOffers>().today.clear();
    TellOffers(player);
});

static const Handler onLocalPurchase(kLocalPurchaseRoute, [](Player& player, const Msg::BuyItem& order) {
    const auto offer = Known(FindOffer(order.id));
    Require(IsOnSale(player, *offer) && SinceOpening(player, *offer) >= 0, "ErrorCode_NoSuchThing");
    Require(player.Get<Msg::VipInfo>().vipLv >= offer->GetVipLevel(), "ErrorCode_VipTooLow");
    auto& bought = BoughtBy(player);
    for (auto* purchases : {&bought.ever, &bought.today, &bought.inMonth}) purchases->push_back(offer->GetID());
    Add(player.Get<Msg::ResourceInfo>().money, int64_t{offer->GetNormalDiamond()} + offer->GetExtraDiamond());
    Bag(player).Give(RewardRules::ItemsFor(offer->GetDropShow(), City(player).ShipLevel()));
    for (const auto& action : OnPurchase::All()) action(player, *offer);
    // The gift after a lost defence is no purchase: a player with an accomplice could lose each day.
    if (offer->GetGiftType() != kAfterLosses || !offer->GetIsFree()) shopping.Count(player);
});

static const OnPurchase growthFund([](Player& player, const Offer& offer) {
    if (offer.GetID() != ServerConfigManager::Instance()->GetGrowthFundId()) return;
    Require(!std::exchange(player.Get<Msg::GrowthFundGiftInfo>().isBuy, true), "ErrorCode_AlreadyDone");
});

// ---- The gift after the player has lost a battle as a defender

static const Mirror<Msg::DamageGiftButton> damageOffer;

// An order can arrive after the offer's end, though the player has given it in time. So `expire` stays until the gift
// is taken; the client shows no offer whose `giftId` is 0.
static const Timer damageOfferEnds("DamageOfferEnds",
                                   [](Player& player, int64_t) { player.Get<Msg::DamageGiftButton>().giftId = 0; });

static const OnReport offerHelp([](Player& player, const Report& report) {
    constexpr int64_t kLasts = 2 * kDay;  // long enough for players who were asleep
    auto& offered = player.Get<Msg::DamageGiftButton>();
    if ((report.kind != Report::MailSubtypeBattleDefenceFail && report.kind != Report::MassedDefenceFailed) ||
        offered.giftId != 0)
        return;
    for (const auto& [id, offer] : RechargeGiftManager::Instance()->GetAllDataDict())
        if (offer->GetGiftType() == kAfterLosses && IsOnSale(player, *offer)) {
            offered = {.giftId = id, .expire = static_cast<int32_t>(player.Now() + kLasts)};
            damageOfferEnds.Start(player, 0, offered.expire);
        }
});

static const OnPurchase takeHelp([](Player& player, const Offer& offer) {
    if (offer.GetGiftType() != kAfterLosses) return;
    Require(std::exchange(player.Get<Msg::DamageGiftButton>(), {}).expire > 0, "ErrorCode_NotOpen");
});

// ---- The shop for diamonds

static const Handler onGetShopList([](Player& player, const Msg::GetShopList&) {
    Msg::ShopList list;
    for (const auto& [id, row] : ShopManager::Instance()->GetAllDataDict())
        if (row->GetIsShow() && !Bag(player).IsUseless(id))
            list.Items.push_back(MakeRef(Msg::ShopItem{.Id = id,
                                                       .Price = row->GetDiscountPrice(),
                                                       .LimitLeft = Bag(player).LeftToday(id),
                                                       .LimitMax = Bag(player).SoldInADay(id)}));
    return list;
});

static const Handler onBuyItem([](Player& player, const Msg::BuyItem& request) {
    Require(request.count >= 1 && request.count <= kMaxItemsAtOnce, "ErrorCode_TooMany");
    Bag(player).PayFor(request.id, request.count);
    Bag(player).Give(request.id, request.count);
    shopping.Count(player, request.count);
});

}  // namespace server

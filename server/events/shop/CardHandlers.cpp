// Cards, which bring a gift on each of their days, and the rewards for buying at all.
#include "gds/CumulativeRecharge.h"
#include "gds/ServerConfig.h"
#include "gds/WeeklyCard.h"
#include "msg/shop.h"
#include "rules/Offers.h"
#include "server/city/Bag.h"
#include "server/events/shop/Purchases.h"

namespace server {

// ---- The month card

constexpr int kMonthCardDays = 30;

static const Mirror<Msg::MonthCardGiftInfo> monthCard;

static const OnPurchase anotherMonth([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    const auto config = ServerConfigManager::Instance();
    const bool isFirstOffer = offer.GetID() == config->GetMonthlyCardFirstId();
    if (!isFirstOffer && offer.GetID() != config->GetMonthlyCardId()) return;
    auto& card = player.Get<Msg::MonthCardGiftInfo>();
    Require(!(isFirstOffer && card.isBuy), "ErrorCode_LimitReached");
    card.isBuy = true;
    card.remainDay += kMonthCardDays;
});

static const Handler onGetMonthCard(RouteName::GetMonthCard, [](Player& player, const Msg::GetMonthCardGift&) {
    auto& card = player.Get<Msg::MonthCardGiftInfo>();
    Require(card.remainDay > 0, "ErrorCode_NotOpen");
    Require(!std::exchange(card.isGet, true), "ErrorCode_AlreadyDone");
    GivePairs(player, ServerConfigManager::Instance()->GetMonthlyCardReward());
});

// ---- Week cards

static const Mirror<Msg::WeekCardList> weekCards([](Player&, Msg::WeekCardList& first) {
    for (const auto& [id, row] : WeeklyCardManager::Instance()->GetAllDataDict())
        first.weekCard.push_back(MakeRef<Msg::WeekCardInfo>(Msg::WeekCardInfo{.id = id}));
});

static Msg::WeekCardInfo& WeekCardOf(Player& player, int id) {
    for (const auto& card : player.Get<Msg::WeekCardList>().weekCard)
        if (card->id == id) return *card;
    throw Refusal("ErrorCode_NoSuchThing");
}

static const OnPurchase anotherWeek([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    const auto row = WeeklyCardManager::Instance()->GetDataByID(offer.GetWeeklyCardId());
    if (!row) return;
    auto& card = WeekCardOf(player, row->GetId());
    if (card.remainDay == 0) card.status = WeekCardStatus::GiftWaits;
    card.remainDay += static_cast<int>(row->GetTime() / kDay);
});

static const Handler onGetWeekCardGift(RouteName::GetWeekCardGift, [](Player& player,
                                                                      const Msg::GetWeekCardGift& request) {
    auto& card = WeekCardOf(player, request.id);
    Require(card.remainDay > 0, "ErrorCode_NotOpen");
    Require(card.status == WeekCardStatus::GiftWaits, "ErrorCode_AlreadyDone");
    card.status = WeekCardStatus::GiftTaken;
    GivePairs(player, WeeklyCardManager::Instance()->GetDataByID(card.id)->GetReward());
});

static const OnNewDay cardsRunDown([](Player& player) {
    auto& month = player.Get<Msg::MonthCardGiftInfo>();
    month.remainDay = std::max(0, month.remainDay - 1);
    month.isGet = false;
    for (const auto& card : player.Get<Msg::WeekCardList>().weekCard) {
        card->remainDay = std::max(0, card->remainDay - 1);
        card->status = card->remainDay > 0 ? WeekCardStatus::GiftWaits : WeekCardStatus::NotHeld;
    }
});

// ---- The first purchase, and all of them together

// The tier after the one that he has been working for; none is needed after the last.
static void OfferNextTier(Msg::CumulativeRechargeInfo& info) {
    const int reached = std::exchange(info.needCount, 0);
    info.items.clear();
    for (const auto& [id, tier] : CumulativeRechargeManager::Instance()->GetAllDataDict()) {
        if (tier->GetChargePrice() <= reached) continue;
        info.needCount = tier->GetChargePrice();
        for (const auto& item : tier->GetPropsReward())
            info.items.push_back(MakeRef<Msg::CumulativeRechargeItem>(
                Msg::CumulativeRechargeItem{.id = item.at(0), .count = item.at(1)}));
        return;
    }
}

static const Mirror<Msg::RechargeInfo> firstPurchase;
static const Mirror<Msg::CumulativeRechargeInfo> allPurchases([](Player&, Msg::CumulativeRechargeInfo& first) {
    OfferNextTier(first);
});

static const OnPurchase countSpending([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    if (offer.GetNowPrice() <= 0) return;
    player.Get<Msg::RechargeInfo>().recharged = true;
    player.Get<Msg::CumulativeRechargeInfo>().curRechargeCount += offer.GetMoneyLevel();
});

static const Handler onGetFirstRecharge(RouteName::GetFirstRecharge, [](Player& player, const Msg::GetFirstRecharge&) {
    auto& first = player.Get<Msg::RechargeInfo>();
    Require(first.recharged, "ErrorCode_TooEarly");
    Require(!std::exchange(first.IsFirstRechargeGet, true), "ErrorCode_AlreadyDone");
    GivePairs(player, ServerConfigManager::Instance()->GetFirstRechargeSpecial());
});

static const Handler onCumulativeRechargeReward(RouteName::CumulativeRechargeReward,
                                                [](Player& player, const Msg::CumulativeRechargeReward&) {
                                                    auto& info = player.Get<Msg::CumulativeRechargeInfo>();
                                                    Require(info.needCount > 0, "ErrorCode_AlreadyDone");
                                                    Require(info.curRechargeCount >= info.needCount,
                                                            "ErrorCode_TooEarly");
                                                    for (const auto& item : info.items)
                                                        Bag(player).Give(item->id, item->count);
                                                    OfferNextTier(info);
                                                });

}  // namespace server

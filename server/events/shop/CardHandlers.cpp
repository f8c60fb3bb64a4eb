// Cards that bring a gift every day, the subscription, and the rewards for purchases.
#include "gds/CumulativeRecharge.h"
#include "gds/ServerConfig.h"
#include "gds/WeeklyCard.h"
#include "rules/Offers.h"
#include "rules/RewardRules.h"
#include "server/city/Bag.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/events/activities/Activities.h"
#include "server/events/shop/Purchases.h"
#include "server/player/Strength.h"

namespace server {

static const ActivityKind weekCardPage(ActivityType::WeekGiftActivity, {});
static const ActivityKind monthCardPage(ActivityType::MonthCardActivity, {});
static const ActivityKind subscriptionPage(ActivityType::SubActivity, {});

// ---- The month card

static const Mirror<Msg::MonthCardGiftInfo> monthCard;

static const OnPurchase anotherMonth([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    const auto config = ServerConfigManager::Instance();
    const bool isFirstOffer = offer.GetID() == config->GetMonthlyCardFirstId();
    if (!isFirstOffer && offer.GetID() != config->GetMonthlyCardId()) return;
    auto& card = player.Get<Msg::MonthCardGiftInfo>();
    Require(!(isFirstOffer && card.isBuy), "ErrorCode_AlreadyDone");
    card.isBuy = true;
    card.remainDay += kMonthCardDays;
});

static const Handler onGetMonthCard([](Player& player, const Msg::GetMonthCardGift&) {
    auto& card = player.Get<Msg::MonthCardGiftInfo>();
    Require(card.remainDay > 0, "ErrorCode_NotOpen");
    Require(!std::exchange(card.isGet, true), "ErrorCode_AlreadyDone");
    for (const auto& gift : ServerConfigManager::Instance()->GetMonthlyCardReward()) {
        if (gift.at(1) == kDiamondsInMonthGift)
            Add(player.Get<Msg::ResourceInfo>().money, gift.at(2));
        else
            Bag(player).Give(gift[1], gift.at(2));
    }
});

// ---- Week cards

static const Mirror<Msg::WeekCardList> weekCards([](Player&, Msg::WeekCardList& first) {
    for (const auto& [id, row] : WeeklyCardManager::Instance()->GetAllDataDict())
        first.weekCard.push_back(MakeRef(Msg::WeekCardInfo{.id = id}));
});

static Msg::WeekCardInfo& WeekCardOf(Player& player, int id) {
    return *Known(FindWith(player.Get<Msg::WeekCardList>().weekCard, &Msg::WeekCardInfo::id, id));
}

static const OnPurchase anotherWeek([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    const auto row = WeeklyCardManager::Instance()->GetDataByID(offer.GetWeeklyCardId());
    if (!row) return;
    auto& card = WeekCardOf(player, row->GetId());
    if (card.remainDay == 0) card.status = WeekCardStatus::GiftWaits;
    card.remainDay += static_cast<int>(row->GetTime() / kDay);
    StartBuff(player, row->GetBuffId(), row->GetTime());
    player.Push(card);
});

static const Handler onGetWeekCardGift([](Player& player, const Msg::GetWeekCardGift& request) {
    auto& card = WeekCardOf(player, request.id);
    Require(card.remainDay > 0, "ErrorCode_NotOpen");
    Require(card.status == WeekCardStatus::GiftWaits, "ErrorCode_AlreadyDone");
    card.status = WeekCardStatus::GiftTaken;
    player.Push(card);
    const auto row = WeeklyCardManager::Instance()->GetDataByID(card.id);
    Bag(player).Give(RewardRules::ItemsFor(row->GetReward(), City(player).ShipLevel()));
});

static const OnNewDay cardsRunDown([](Player& player, int days) {
    auto& month = player.Get<Msg::MonthCardGiftInfo>();
    month.remainDay = std::max(0, month.remainDay - days);
    month.isGet = false;
    for (const auto& card : player.Get<Msg::WeekCardList>().weekCard) {
        if (card->remainDay == 0) continue;
        card->remainDay = std::max(0, card->remainDay - days);
        card->status = card->remainDay > 0 ? WeekCardStatus::GiftWaits : WeekCardStatus::RunOut;
        player.Push(*card);
    }
});

// ---- Rewards for the first purchase, and for the sum of all purchases

// Sets the next total of purchases that brings a reward, and this reward's items. If the player has reached all totals,
// sets `needCount` to kNoTier.
static void OfferNextTier(Msg::CumulativeRechargeInfo& info) {
    const int reached = std::exchange(info.needCount, kNoTier);
    info.items.clear();
    for (const auto& [id, tier] : CumulativeRechargeManager::Instance()->GetAllDataDict()) {
        if (tier->GetChargePrice() <= reached) continue;
        info.needCount = tier->GetChargePrice();
        for (const auto& item : tier->GetPropsReward())
            info.items.push_back(MakeRef(Msg::CumulativeRechargeItem{.id = item.at(0), .count = item.at(1)}));
        return;
    }
}

static const Mirror<Msg::RechargeInfo> firstPurchase;
static const Mirror<Msg::CumulativeRechargeInfo> allPurchases([](Player&, Msg::CumulativeRechargeInfo& first) {
    OfferNextTier(first);
});

// Players of earlier versions may still be on the way to a total that brings nothing any more.
static const OnEnter forgetOldTier([](Player& player) {
    auto& info = player.Get<Msg::CumulativeRechargeInfo>();
    const auto& tiers = CumulativeRechargeManager::Instance()->GetAllDataDict();
    const bool isOffered =
        std::ranges::any_of(tiers, [&](const auto& tier) { return tier.second->GetChargePrice() == info.needCount; });
    if (isOffered || info.needCount == kNoTier || info.curRechargeCount >= info.needCount) return;
    OfferNextTier(info);
    player.Push(info);
});

static const OnPurchase countSpending([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    if (offer.GetNowPrice() <= 0) return;
    player.Get<Msg::RechargeInfo>().recharged = true;
    player.Get<Msg::CumulativeRechargeInfo>().curRechargeCount += offer.GetMoneyLevel();
});

static const Handler onGetFirstRecharge([](Player& player, const Msg::GetFirstRecharge&) {
    auto& first = player.Get<Msg::RechargeInfo>();
    Require(first.recharged, "ErrorCode_TooEarly");
    Require(!std::exchange(first.IsFirstRechargeGet, true), "ErrorCode_AlreadyDone");
    Bag(player).Give(ServerConfigManager::Instance()->GetFirstRechargeSpecial());
});

static void TakeTier(Player& player, const Msg::CumulativeRechargeReward&) {
    auto& info = player.Get<Msg::CumulativeRechargeInfo>();
    Require(info.needCount != kNoTier, "ErrorCode_AlreadyDone");
    Require(info.curRechargeCount >= info.needCount, "ErrorCode_TooEarly");
    for (const auto& item : info.items) Bag(player).Give(item->id, item->count);
    OfferNextTier(info);
}
static const Handler onCumulativeRechargeReward(RouteName::CumulativeRechargeReward, TakeTier);

// ---- The subscription. There is no free trial: it would go on as a paid subscription by itself.

static const Mirror<Msg::SubscribeInfo> subscription;

// Earlier versions offered a trial.
static const OnEnter endTrialOffer([](Player& player) {
    auto& info = player.Get<Msg::SubscribeInfo>();
    if (std::exchange(info.free, false)) player.Push(info);
});

bool IsSubscriber(Player& player) { return player.Now() < player.Get<Msg::SubscribeInfo>().subscribeExpire; }

static void FitStamina(Player& player) {
    const auto config = ServerConfigManager::Instance();
    player.Get<Msg::StrengthData>().maxStrength =
        config->GetPhysicalLimit() + (IsSubscriber(player) ? config->GetSubscribeUserExtraPhysical() : 0);
    Strength(player, Strength::Missions).Add(0);
}

static const Timer subscriptionEnds("SubscriptionEnds", [](Player& player, int64_t) {
    player.Get<Msg::SubscribeInfo>().rechargeid = 0;
    FitStamina(player);
});

static const OnPurchase subscribe([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    const auto plan = std::ranges::find(kSubscriptionPlans, offer.GetID(), &SubscriptionPlan::offer);
    if (plan == kSubscriptionPlans.end()) return;
    auto& info = player.Get<Msg::SubscribeInfo>();
    const int64_t end = std::max<int64_t>(player.Now(), info.subscribeExpire) + plan->days * kDay;
    Require(end < INT32_MAX, "ErrorCode_TooMany");
    info = {.subscribeExpire = static_cast<int32_t>(end), .rechargeid = plan->offer};
    player.Get<Msg::PlayerInfo>().subscribeExpire = info.subscribeExpire;
    StartBuff(player, ServerConfigManager::Instance()->GetSubscribeUserBuff(), plan->days * kDay);
    FitStamina(player);
    subscriptionEnds.Start(player, 0, end);
});

}  // namespace server

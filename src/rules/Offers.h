#pragma once

// The kinds of offers that the shop requests from the server.
namespace OfferList {
enum : int32_t { Diamonds = 1, Gifts = 2, Daily = 3 };
}

inline constexpr int kMaxItemsAtOnce = 1000;  // largest number of equal items in one purchase for diamonds

// Returns whether a limit in the table RechargeGift is the number of purchases in a month.
constexpr bool IsLimitOfMonth(int limit) { return limit > 1; }

// The state of a player's week card.
namespace WeekCardStatus {
enum : int32_t { NotHeld = 0, GiftWaits = 1, GiftTaken = 2, RunOut = 3 };
}

// The subscriptions on offer. `offer` is an id in the table RechargeGift. The first one can be tried for free.
struct SubscriptionPlan {
    int offer, days;
};
inline constexpr std::array<SubscriptionPlan, 3> kSubscriptionPlans{{{1110, 7}, {1111, 30}, {1112, 90}}};

inline constexpr int kMonthCardDays = 30;
// An entry of the month gift with this number instead of an item's id means diamonds.
inline constexpr int kDiamondsInMonthGift = 1;
// If an amount in Msg::CumulativeRechargeInfo has this value, no further reward exists: the player has had all rewards
// for the sum of purchases. Our server sets only `needCount` to it.
inline constexpr int kNoTier = -1;
inline constexpr int kWarPassCardOffer = 1101;

// On a computer, the store reports a purchase to the local server by this route: a Msg::BuyItem with the offer's id in
// the table RechargeGift. Other servers learn of purchases from a real store, and have no such route.
inline constexpr std::string_view kLocalPurchaseRoute = "LocalPurchase";

#pragma once
#include <array>
#include <cstdint>
#include <string_view>

// The lists of offers that the shop asks the server for.
namespace OfferList {
enum : int32_t { Diamonds = 1, Gifts = 2, Daily = 3 };
}

inline constexpr int kMaxItemsAtOnce = 1000;  // in one purchase for diamonds

// How the player stands with a week card.
namespace WeekCardStatus {
enum : int32_t { NotHeld = 0, GiftWaits = 1, GiftTaken = 2, RunOut = 3 };
}

// The rows of RechargeGift for a subscription of 7, 30 and 90 days. The first one can be tried for free.
struct SubscriptionPlan {
    int offer, days;
};
inline constexpr std::array<SubscriptionPlan, 3> kSubscriptionPlans{{{1110, 7}, {1111, 30}, {1112, 90}}};

inline constexpr int kDiamondsInMonthGift = 1;  // in place of an item
inline constexpr int kNoTier = -1;              // both amounts of Msg::CumulativeRechargeInfo, after the last thanks
inline constexpr int kWarPassCardOffer = 1101;

// Where the store of a computer tells the local server of a purchase: a Msg::BuyItem with the row of RechargeGift.
// Other servers hear of purchases from a real store, and have no such route.
inline constexpr std::string_view kLocalPurchaseRoute = "LocalPurchase";

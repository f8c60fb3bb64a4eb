#pragma once
#include <cstdint>
#include <string_view>

// The lists of offers that the shop asks the server for.
namespace OfferList {
enum : int32_t { Diamonds = 1, Gifts = 2, Daily = 3 };
}

inline constexpr int kMostItemsAtOnce = 1000;  // in one purchase for diamonds

// How the player stands with a week card.
namespace WeekCardStatus {
enum : int32_t { NotHeld = 0, GiftWaits = 1, GiftTaken = 2 };
}

// Where the store of a computer tells the local server of a purchase: a Msg::BuyItem with the row of RechargeGift.
// Other servers hear of purchases from a real store, and have no such route.
inline constexpr std::string_view kLocalPurchaseRoute = "LocalPurchase";

#pragma once
#include "engine/OrderedMap.h"

namespace Ovren::GDS {
class Army;
}

// What soldiers cost, and how long they take before anything makes that shorter. Game and server reckon alike.
struct TroopPrice {
    std::vector<int64_t> resources;  // by their type
    int seconds = 0;

    static TroopPrice OfTraining(const Ovren::GDS::Army& unit, int count);
    // The difference between both kinds.
    static TroopPrice OfPromotion(const Ovren::GDS::Army& from, const Ovren::GDS::Army& to, int count);
    static TroopPrice OfHealing(const OrderedMap<int32_t, int32_t>& soldiers);  // how many of each kind
};

int64_t TroopPower(const OrderedMap<int32_t, int32_t>& soldiers);

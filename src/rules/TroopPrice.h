#pragma once
#include "engine/OrderedMap.h"

namespace Ovren::GDS {
class Army;
}

// The costs of soldiers and the time for them, before any effect shortens it. Client and server share them.
struct TroopPrice {
    std::vector<int64_t> resources;  // indexed by resource type
    int seconds = 0;

    static TroopPrice OfTraining(const Ovren::GDS::Army& unit, int count);
    // Returns the price for promoting soldiers: the difference between the prices for training both kinds.
    static TroopPrice OfPromotion(const Ovren::GDS::Army& from, const Ovren::GDS::Army& to, int count);
    // `soldiers`: number of wounded soldiers, by their ids in the table Army
    static TroopPrice OfHealing(const OrderedMap<int32_t, int32_t>& soldiers);
};

int64_t TroopPower(const OrderedMap<int32_t, int32_t>& soldiers);

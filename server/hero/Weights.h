#pragma once
#include "engine/Dice.h"
#include "server/host/Handler.h"

namespace server {

// One of some rows that have a weight, the heavier ones more often. There must be one.
template <class Row>
Row PickByWeight(const std::vector<Row>& rows) {
    int sum = 0;
    for (const Row& row : rows) sum += row->GetWeight();
    int lot = Dice::Roll(1, std::max(sum, 1));
    for (const Row& row : rows)
        if ((lot -= row->GetWeight()) <= 0) return row;
    return rows.back();
}

}  // namespace server

#pragma once
#include "engine/Dice.h"
#include "server/host/Handler.h"

namespace server {

// Returns a random row; rows with more weight are more likely. There must be at least one row.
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

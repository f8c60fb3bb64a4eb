#pragma once
#include "ContentCheck.h"

// Looks whether everybody can get what the game asks of him, also without paying: equipment and what it is made of,
// shards, ship parts, cores, books. Nobody has to be able to buy it.
std::vector<Complaint> CheckSupplies(const std::vector<DescribedTable>& tables);

#pragma once
#include "ContentCheck.h"

// Checks whether every player can get all items that the game requires, without paying: equipment and its parts,
// shards, ship parts, cores, books.
std::vector<Complaint> CheckSupplies(const std::vector<DescribedTable>& tables);

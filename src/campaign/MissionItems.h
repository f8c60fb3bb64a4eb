#pragma once
#include <vector>

#include "player/ItemInfoEntity.h"

// Items as the table of missions lists them: their ids in one column, their numbers in another.
inline std::vector<Ref<ItemInfoEntity>> MissionItems(const std::vector<int32_t>& ids,
                                                     const std::vector<int32_t>& counts) {
    std::vector<Ref<ItemInfoEntity>> items;
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        if (ids[i] > 0) items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = ids[i], .count = counts[i]}));
    return items;
}

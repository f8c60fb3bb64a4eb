#pragma once
#include <vector>

#include "city/bag/ItemInfoEntity.h"

// Items as the table of missions lists them: their ids in one column, their numbers in another. What is in the list
// twice is shown once.
inline void AddMissionItems(std::vector<Ref<ItemInfoEntity>>& items, const std::vector<int32_t>& ids,
                            const std::vector<int32_t>& counts) {
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (ids[i] <= 0) continue;
        const auto known = std::ranges::find(items, ids[i], [](const auto& item) { return item->id; });
        if (known != items.end())
            (*known)->count += counts[i];
        else
            items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = ids[i], .count = counts[i]}));
    }
}

inline std::vector<Ref<ItemInfoEntity>> MissionItems(const std::vector<int32_t>& ids,
                                                     const std::vector<int32_t>& counts) {
    std::vector<Ref<ItemInfoEntity>> items;
    AddMissionItems(items, ids, counts);
    return items;
}

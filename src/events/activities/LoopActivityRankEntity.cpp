#include "events/activities/LoopActivityRankEntity.h"

#include "city/bag/ItemInfoEntity.h"

std::vector<Ref<ItemInfoEntity>> LoopActivityRankEntity::ListRewards() const {
    std::vector<Ref<ItemInfoEntity>> items;
    if (!reward) return items;
    auto rewards = reward->reward;
    std::stable_sort(rewards.begin(), rewards.end(), [](const auto& a, const auto& b) { return a->index < b->index; });
    for (const auto& item : rewards) items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{item->id, item->count}));
    return items;
}

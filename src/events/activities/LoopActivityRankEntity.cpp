/*
 * Converts the server's reward of a line into items; a line without one gives an empty list.
 */
#include "events/activities/LoopActivityRankEntity.h"

#include "events/activities/ActivityRewards.h"

std::vector<Ref<ItemInfoEntity>> LoopActivityRankEntity::ListRewards() const {
    return reward ? ActivityRewards::Of(reward->reward) : ActivityRewards::Items();
}

#pragma once
#include <vector>

struct ItemInfoEntity;
class UIMaskManager;

// A line in the ranking of an event, or in the list of its rewards.
struct LoopActivityRankEntity {
    Ref<Msg::RankInfo> rankInfo;  // nothing in the list of rewards, and for ranks that are still free
    Ref<Msg::RankReward> reward;  // set if the server sends the rewards of this rank
    bool IsAllianceRank = false;
    int activityId = 0;
    int stage = 0;      // 0: over all stages
    int rankIndex = 0;  // the rank, if it is still free
    Handle<UIMaskManager> maskManager;

    std::vector<Ref<ItemInfoEntity>> ListRewards() const;
};

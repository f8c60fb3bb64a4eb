#pragma once
#include <vector>

struct ItemInfoEntity;

// A line in the ranking of an event, or in the list of its rewards.
struct LoopActivityRankEntity {
    Ref<Msg::RankInfo> rankInfo;  // nothing in the list of rewards
    Ref<Msg::RankReward> reward;  // nothing when the place brings none
    bool IsAllianceRank = false;

    std::vector<Ref<ItemInfoEntity>> ListRewards() const;
};

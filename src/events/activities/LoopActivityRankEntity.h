#pragma once

struct ItemInfoEntity;
class UIMaskManager;

// A line in the ranking of an event, or in the list of its rewards.
struct LoopActivityRankEntity {
    // Player or alliance that holds the rank. Nothing if the rank is still free, or if the line belongs to the list of
    // rewards.
    Ref<Msg::RankInfo> rankInfo;
    Ref<Msg::RankReward> reward;  // rewards of this rank; only set if they come from the server, not from the tables
    bool IsAllianceRank = false;
    int activityId = 0;
    int stage = 0;      // number of the contest's stage; 0: the ranking over all stages
    int rankIndex = 0;  // rank of this line if no player or alliance holds it yet
    Handle<UIMaskManager> maskManager;

    std::vector<Ref<ItemInfoEntity>> ListRewards() const;
};

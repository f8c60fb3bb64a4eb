#pragma once
#include "events/activities/ActivityRankWindow.h"

// The window with the rewards for each rank in an event.
class CommonRewardRank : public ActivityRankWindow {
public:
    void OnShowRank();

protected:
    Titles GetTitles() const override { return {"Title.ActivityRankingReward", "Title.ActivityAllianceRankingReward"}; }
    void ShowActRank(const Msg::ActRankInfo& answer) override;

private:
    BOUND(CommonRewardRank)
};

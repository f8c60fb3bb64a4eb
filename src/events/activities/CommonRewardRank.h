#pragma once
#include "events/activities/ActivityRankWindow.h"

// What each place in the ranking of an event brings.
class CommonRewardRank : public ActivityRankWindow {
public:
    void OnShowRank();

protected:
    Titles GetTitles() const override { return {"Title.ActivityRankingReward", "Title.ActivityAllianceRankingReward"}; }
    void ShowActRank(const Msg::ActRankInfo& answer) override;

private:
    BOUND(CommonRewardRank)
};

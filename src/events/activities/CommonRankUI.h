#pragma once
#include "core/OvrenUtils.h"
#include "events/activities/ActivityRankWindow.h"

// The hundred best of an event, and the rewards for the player's own rank.
class CommonRankUI : public ActivityRankWindow {
public:
    void OnShowRewardRank();

protected:
    Titles GetTitles() const override { return {"Title.ActivityRankingName", "Title.ActivityAllianceRankingName"}; }
    void ShowActRank(const Msg::ActRankInfo& answer) override;

private:
    BOUND(CommonRankUI)
    Handle<Text> score;
    Handle<SceneObject> parent;  // the own rewards stand in it
    OvrenUtils::Cells ItemCells;
};

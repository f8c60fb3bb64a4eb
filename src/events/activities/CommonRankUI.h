#pragma once
#include "core/OvrenUtils.h"
#include "events/activities/ActivityRankWindow.h"

// The window with the ranking of an event, and the rewards for the player's own rank.
class CommonRankUI : public ActivityRankWindow {
public:
    void OnShowRewardRank();

protected:
    Titles GetTitles() const override { return {"Title.ActivityRankingName", "Title.ActivityAllianceRankingName"}; }
    void ShowActRank(const Msg::ActRankInfo& answer) override;

private:
    BOUND(CommonRankUI)
    Handle<Text> score;
    Handle<SceneObject> parent;  // parent of the cells that show the rewards for the player's own rank
    OvrenUtils::Cells ItemCells;
};

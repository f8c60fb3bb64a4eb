#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "events/activities/centre/GMTActivityTitleUI.h"

// The panel of an activity whose tasks come from the server, not from the tables.
class ActivityType13InfoUI : public ActivityPanel {
protected:
    void ShowActivity() override;

    Handle<GMTActivityTitleUI> title;

private:
    BOUND(ActivityType13InfoUI)
    Handle<LoopScrollRect> scrollRect;
};

// The panel of an activity with tasks that start again after some hours.
class ActivityType14InfoUI : public ActivityType13InfoUI {
    BOUND(ActivityType14InfoUI)
    void ShowActivity() override;

    Handle<Text> refreshTimeText;
};

// The panel of an activity with tasks and a ranking of players.
class ActivityType15InfoUI : public ActivityType13InfoUI {
public:
    void OnShowRank();
    void OnShowRewardRank(Handle<BaseItemData> item);

protected:
    struct Keys {
        const char *sentence, *ownRank;
    };
    virtual Keys GetKeys() const { return {"UI.ActivityRankingText", "UI.ActivityMyRanking"}; }

private:
    BOUND(ActivityType15InfoUI)
    void ShowActivity() override;
    void InitItem();
    void ShowMyRank(const Ref<Msg::ActivityInfo>& activity);

    Handle<Text> rankGiftText, rankText;
    Handle<SceneObject> parent;  // parent of the icons for the tiers of rewards
    OvrenUtils::Cells ItemCells;
};

// The panel of an activity with tasks and a ranking of alliances.
class ActivityType16InfoUI : public ActivityType15InfoUI {
    BOUND(ActivityType16InfoUI)
    Keys GetKeys() const override { return {"UI.ActivityAllianceRankingText", "UI.ActivityAllianceRanking"}; }
};

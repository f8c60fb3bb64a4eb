#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "events/activities/centre/GMTActivityTitleUI.h"

// An activity of tasks that the server describes.
class ActivityType13InfoUI : public ActivityPanel {
protected:
    void ShowActivity() override;

    Handle<GMTActivityTitleUI> title;

private:
    BOUND(ActivityType13InfoUI)
    Handle<LoopScrollRect> scrollRect;
};

// An activity of tasks that start again after some hours.
class ActivityType14InfoUI : public ActivityType13InfoUI {
    BOUND(ActivityType14InfoUI)
    void ShowActivity() override;

    Handle<Text> refreshTimeText;
};

// An activity of tasks with a ranking of players.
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
    Handle<SceneObject> parent;  // an icon for each tier of rewards stands in it
    OvrenUtils::Cells ItemCells;
};

// An activity of tasks with a ranking of alliances.
class ActivityType16InfoUI : public ActivityType15InfoUI {
    BOUND(ActivityType16InfoUI)
    Keys GetKeys() const override { return {"UI.ActivityAllianceRankingText", "UI.ActivityAllianceRanking"}; }
};

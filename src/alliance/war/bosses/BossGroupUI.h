#pragma once
#include "core/OvrenTimeManager.h"
#include "events/activities/centre/ActivityPanel.h"
#include "ui/widgets/LoopScrollRect.h"

// The common part of the panels before and during the event of the group bosses.
class BossGroupPhase : public InfoUiBase {
public:
    void InitTimeFormat(int64_t startTime, int lastDay);
    // Shows the event's name and description; `title`, `desc`: their keys.
    void InitData(const std::string& title, const std::string& desc);

protected:
    Handle<Text> titleText, countdownText;
    int64_t StartTime = 0, totalTime = 0;  // server times at which the event of the group bosses begins and ends

private:
    BOUND(BossGroupPhase)
    Handle<Text> descText, rangeText;
};

// The panel before the event begins: the prizes.
class BossGroupPrepare : public BossGroupPhase {
public:
    // `parameters`: [the activity's row of ActivityCenter, or nothing]
    void InitUIData(const Values& parameters) override;
    void ShowCountdown();

private:
    BOUND(BossGroupPrepare)
    Handle<LoopScrollRect> rewardScroll;
};

// The panel while the event runs: the two kinds of bosses, and the leading alliances.
class BossGroupDoing : public BossGroupPhase {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [the event, a Ref<Msg::ActivityInfo>]
    void ShowCountdown();

    void OnSearchNormal();
    void OnSearchSuper();
    void OnShowRank();

private:
    BOUND(BossGroupDoing)
    void ShowLeader(const std::string& allianceName);
    void ShowPoints();
    static void QuickFind(int level);

    Handle<Text> leaderText, normalPointsText, superPointsText;
    Ref<Msg::ActivityInfo> activityInfo;
};

// The page of the group bosses in the centre of activities. It changes the panel when the event begins.
class BossGroupUI : public ActivityPanel, public IOvrenTimeListener {
public:
    void OvrenUpdate(float delta) override;
    void OnDisable() override;

private:
    BOUND(BossGroupUI)
    void ShowActivity() override;
    bool HasBegun() const;
    void ShowPhase();

    Handle<BossGroupPrepare> prepare;
    Handle<BossGroupDoing> doing;
};

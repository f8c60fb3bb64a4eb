#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "gds/ActivityTaskData.h"
#include "ui/widgets/BaseItemData.h"

class OvrenButton;

// The tab of a stage in a contest: passed, running or still to come.
class ActivityStageTab : public Component {
public:
    void Show(int stage, int running);

private:
    BOUND(ActivityStageTab)
    Handle<Text> stageTxt;
    Handle<SceneObject> noGetStage, currentStage, getStage;
};

// A list cell that shows a score to reach, with its rewards. Its value is a LoopStageEntity.
class LoopStageCellUI : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(LoopStageCellUI)
    Handle<Text> title;
    Handle<Slider> progress;
    Handle<SceneObject> rewardsRoot;
    OvrenUtils::Cells dataCells;
};

// The panel of a contest that consists of stages, and takes place again and again. Before the contest it shows the
// rewards, then the player's progress.
class LoopActivityUI : public ActivityPanel {
public:
    void ClickDoingHistoryRank();
    void ClickHistoryRank();
    void ShowGrayHistoryBtn();
    void OpenHelpDetail();
    void ShowRules();

private:
    BOUND(LoopActivityUI)
    void ShowActivity() override;
    void ShowAnswer() override;
    void InitReadyData();
    void InitDoingData();
    void ShowStanding(const Ovren::GDS::ActivityTaskData& stage);
    void CountDown(const Handle<Text>& text, int64_t until);
    void CalTime();

    Handle<SceneObject> readyGo, doingGo, rewardsRoot;
    Handle<Text> title, timeTxt, rewardsTxt, starTime;
    Handle<Text> doingTitle, doingTime, doingStarTime, stageTxt, stageDesc, scoreTitle, scoreTxt, rankTxt, totalRankTxt;
    std::vector<Handle<ActivityStageTab>> stageTabs;
    Handle<LoopScrollRect> scrollRect;
    Handle<OvrenButton> historyBtn;
    OvrenUtils::Cells rewardsList;

    Handle<Text> currentShowTime;
    int64_t totalTime = 0;  // server time at which the contest begins, or its running stage ends
};

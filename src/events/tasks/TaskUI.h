#pragma once
#include "ui/windows/BaseUI.h"

class DailyTaskActivity;
class LoopScrollRect;
class MainTaskItem;
class OvrenButton;
class RedPointToggle;
class StoryChapterView;
class UIMaskManager;

// The window of all tasks, with three pages: main and side tasks, daily tasks, and the story. A page is filled when it
// is first shown, and again when its tasks have changed.
class TaskUI : public BaseUI {
public:
    enum Page { Main = 0, Daily = 1, Story = 2 };

    // `parameters`: [1: opens the page of daily tasks]; otherwise the page of main tasks opens.
    void InitUIData(const Values& parameters) override;
    void ClickMainTaskToggle();
    void ClickDailyTaskToggle();
    void ClickStoryTaskToggle();
    void ClickChapterRewardBtn();
    void ClaimDay();
    void ShowGrayTips();

private:
    BOUND(TaskUI)
    void OnTab(bool isOn, int page);
    void HideAllGo();
    void InitTabTips();
    void InitMainTaskDatas();
    void ShowWhatIsMissing();
    void InitDailyTaskData();
    void InitStoryTaskDatas();
    void AddDailyClickArea();
    void ShowScore(double points);
    void CalTime();

    std::vector<Handle<RedPointToggle>> tabs;
    Handle<UIMaskManager> maskManager;
    Handle<SceneObject> noTaskGo;
    // Whether the content of each page is up to date.
    bool initMaskTaskDataFlag = false, initDailyTaskDataFlag = false, initStoryTaskDataFlag = false;

    Handle<SceneObject> mainTaskGo, noMainTaskGo, maskTaskTitleGo, branchTaskTitleGo;
    Handle<MainTaskItem> mainTaskItem;  // cell of the main task
    Handle<LoopScrollRect> mainTaskScrollView;

    Handle<SceneObject> dailyTaskGo;
    Handle<SceneObject> claimAll;  // button that claims all daily tasks and chests at once
    Handle<Text> score, refreshTime;
    Handle<Slider> slider;
    std::vector<Handle<DailyTaskActivity>> activitys;  // the day's chests
    Handle<LoopScrollRect> dailyScrollView;
    Tweener counting_;
    int lastScore = 0;  // points from the daily tasks that the window has shown last

    Handle<StoryChapterView> storyTaskGo;
    Handle<OvrenButton> chapterRewardBtn;
};

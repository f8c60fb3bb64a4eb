#pragma once
#include "ui/windows/BaseUI.h"

class DailyTaskActivity;
class LoopScrollRect;
class MainTaskItem;
class RedPointToggle;
class StoryChapterView;
namespace engine {
class Slider;
class Text;
}  // namespace engine

// All that there is to do, on three pages: the way through the game, the day, and the story.
class TaskUI : public BaseUI {
public:
    enum Page { Main = 0, Daily = 1, Story = 2 };

    void InitUIData(const Values& parameters) override;  // [page]
    void OpenHelpDetail();

private:
    BOUND(TaskUI)
    void ShowPage(bool isOn, int page);  // a tab has been opened
    void InitTabTips();
    void InitMainTaskDatas();
    void InitDailyTaskData();
    void InitStoryTaskDatas();
    void ShowScore(double points);
    void CalTime();

    std::vector<Handle<RedPointToggle>> tabs;
    Handle<SceneObject> mainTaskGo, dailyTaskGo;
    Handle<StoryChapterView> storyTaskGo;

    Handle<MainTaskItem> mainTaskItem;  // the task that leads on
    Handle<LoopScrollRect> mainTaskScrollView;
    Handle<SceneObject> noTaskGo;

    Handle<Text> score, refreshTime;
    Handle<Slider> slider;
    std::vector<Handle<DailyTaskActivity>> activitys;  // the chests
    Handle<LoopScrollRect> dailyScrollView;
    int lastScore = 0;  // that has been shown
};

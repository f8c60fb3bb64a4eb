#include "events/tasks/TaskUI.h"

#include "core/OvrenUtils.h"
#include "engine/controls/Slider.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "events/tasks/DailyTaskActivity.h"
#include "events/tasks/MainTaskItem.h"
#include "events/tasks/StoryChapterView.h"
#include "gds/DailyTaskBox.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/RedPointToggle.h"

BIND(TaskUI, tabs, mainTaskGo, dailyTaskGo, storyTaskGo, mainTaskItem, mainTaskScrollView, noTaskGo, score, refreshTime,
     slider, activitys, dailyScrollView, OpenHelpDetail)
TEMPLATES(TaskUI, "Task")

namespace {
constexpr int kHelp = 31;
constexpr float kCountTime = 0.5f;
}  // namespace

void TaskUI::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::Refresh_MainTask, &TaskUI::InitMainTaskDatas);
    AddEventHandler(EventName::Refresh_DailyTask, &TaskUI::InitDailyTaskData);
    AddEventHandler(EventName::Refresh_StoryTask, &TaskUI::InitStoryTaskDatas);
    RegisterHandler();
    for (const auto& tab : tabs) tab->OnToggleAction = {this, &TaskUI::ShowPage};
    const int asked = parameters.empty() ? Main : parameters[0].As<int>();
    const int page = asked == Daily || asked == Story ? asked : Main;
    if (tabs[page]->IsOn())
        ShowPage(true, page);
    else
        tabs[page]->SetOn(true);
}

void TaskUI::OpenHelpDetail() { OpenHelp(kHelp); }

// Only the page that is seen is filled.
void TaskUI::ShowPage(bool /*isOn*/, int page) {
    mainTaskGo->SetActive(page == Main);
    dailyTaskGo->SetActive(page == Daily);
    storyTaskGo->Owner().SetActive(page == Story);
    InitMainTaskDatas();
    InitDailyTaskData();
    InitStoryTaskDatas();
}

void TaskUI::InitTabTips() {
    const auto tasks = Model<TaskModel>();
    tabs[Main]->ShowRedPoint(tasks->IsMainTaskUngetRewards());
    tabs[Daily]->ShowRedPoint(tasks->IsDailyTaskUngetRewards());
    tabs[Story]->ShowRedPoint(tasks->IsStoryTaskCanGetRewards());
}

void TaskUI::InitMainTaskDatas() {
    InitTabTips();
    if (!mainTaskGo->IsActive()) return;
    const auto tasks = Model<TaskModel>();
    const auto& leading = tasks->GetMainTaskData();
    mainTaskItem->Owner().SetActive(bool(leading));
    if (leading) mainTaskItem->ChangeData(-1, MakeRef<MainTaskEntity>(MainTaskEntity{leading, TaskModel::List::Main}));
    FillCells(mainTaskScrollView, MainTaskEntity::Of(tasks->GetBranchListDatas(), TaskModel::List::Main));
    noTaskGo->SetActive(!leading && tasks->GetBranchListDatas().empty());
}

void TaskUI::InitStoryTaskDatas() {
    InitTabTips();
    if (storyTaskGo->Owner().IsActive()) storyTaskGo->Show();
}

// ---- The day

void TaskUI::InitDailyTaskData() {
    InitTabTips();
    if (!dailyTaskGo->IsActive()) return;
    const auto tasks = Model<TaskModel>();
    const int points = tasks->GetCurrentScore();
    Tweener::Count(lastScore, points, kCountTime, this, &TaskUI::ShowScore);
    lastScore = points;
    const int all = std::max(1, ServerConfigManager::Instance()->GetDailyTaskScore());
    Tweener::Slide(slider, std::min(1.0, static_cast<double>(points) / all), kCountTime);

    std::vector<Ref<Ovren::GDS::DailyTaskBox>> boxes;
    for (const auto& [id, box] : DailyTaskBoxManager::Instance()->GetAllDataDict()) boxes.push_back(box);
    FillCells(activitys, boxes);
    FillCells(dailyScrollView, tasks->GetDailyTaskDatas());
    CalTime();
    if (!IsCallPending(&TaskUI::CalTime)) CallEvery(1, &TaskUI::CalTime);
}

void TaskUI::ShowScore(double points) {
    score->SetText(LocalizationMgr::GetTextForKey("UI.CurrentActivityLevel", {static_cast<int>(points)}));
}

void TaskUI::CalTime() {
    const int64_t left = Model<TaskModel>()->GetRefreshTime() - OvrenUtils::GetCurrentSeverTime();
    if (left > 0)
        refreshTime->SetText(LocalizationMgr::GetTextForKey(
            "UI.TaskRefresh", {OvrenUtils::GetHoursString(static_cast<int>(left), false, false)}));
}

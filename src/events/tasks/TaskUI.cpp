/*
 * Shows one of three task pages at a time and fills it with data from TaskModel. Opening a page
 * hides the others and fills it unless its flag says that the content is current. A refresh event
 * for a hidden page only clears that flag, which delays the work until the page is opened. The red
 * points on the tabs are updated even then. The main and daily pages share one empty notice, so
 * each sets it again when opened.
 */
#include "events/tasks/TaskUI.h"

#include "city/screen/LocalPopHintManager.h"
#include "content/AssetManager.h"
#include "core/Countdown.h"
#include "core/OvrenUtils.h"
#include "events/tasks/DailyTaskActivity.h"
#include "events/tasks/MainTaskItem.h"
#include "events/tasks/StoryChapterView.h"
#include "gds/PlotTask.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/widgets/RedPointToggle.h"
#include "ui/windows/UIManager.h"

BIND(TaskUI, tabs, maskManager, noTaskGo, mainTaskGo, noMainTaskGo, maskTaskTitleGo, branchTaskTitleGo, mainTaskItem,
     mainTaskScrollView, dailyTaskGo, claimAll, score, refreshTime, slider, activitys, dailyScrollView, storyTaskGo,
     chapterRewardBtn, ClickChapterRewardBtn, ClaimDay)

namespace {
constexpr float kCountTime = 0.5f;
}  // namespace

void TaskUI::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::Refresh_MainTask, &TaskUI::InitMainTaskDatas);
    AddEventHandler(EventName::Refresh_DailyTask, &TaskUI::InitDailyTaskData);
    AddEventHandler(EventName::Refresh_StoryTask, &TaskUI::InitStoryTaskDatas);
    chapterRewardBtn->ButtonGrayHandler.Add(this, &TaskUI::ShowGrayTips);
    // Only the value 1 selects another page than Main; 2, the number of the story page, also ends
    // at Main.
    const Page page = parameters[0].Or(0) == Daily ? Daily : Main;
    tabs[page]->SetOn(true);
    // The callbacks are attached after SetOn, so the first page is opened by the direct call below
    // and not also by the toggle.
    for (const auto& tab : tabs) tab->OnToggleAction = {this, &TaskUI::OnTab};
    OnTab(true, page);
}

void TaskUI::OnTab(bool /*isOn*/, int page) {
    if (page == Main) ClickMainTaskToggle();
    if (page == Daily) ClickDailyTaskToggle();
    if (page == Story) ClickStoryTaskToggle();
}

void TaskUI::HideAllGo() {
    for (const auto& part : {mainTaskGo, dailyTaskGo, Handle(&storyTaskGo->Owner()), noTaskGo}) part->SetActive(false);
}

void TaskUI::InitTabTips() {
    const auto tasks = Model<TaskModel>();
    tabs[Main]->ShowRedPoint(tasks->IsMainTaskUngetRewards());
    tabs[Daily]->ShowRedPoint(tasks->IsDailyTaskUngetRewards());
    tabs[Story]->ShowRedPoint(tasks->IsStoryTaskCanGetRewards());
}

// ---- The page of main and side tasks

void TaskUI::ClickMainTaskToggle() {
    HideAllGo();
    mainTaskGo->SetActive(true);
    // Even when the content is current, HideAllGo has just switched the shared empty notice off,
    // so ShowWhatIsMissing has to decide about it again.
    initMaskTaskDataFlag ? ShowWhatIsMissing() : InitMainTaskDatas();
}

void TaskUI::InitMainTaskDatas() {
    InitTabTips();
    // The flag takes over the page's visibility: a hidden page is marked as outdated here and is
    // filled at the next click on its tab.
    if (!(initMaskTaskDataFlag = mainTaskGo->IsActive())) return;
    const auto tasks = Model<TaskModel>();
    const auto& leading = tasks->GetMainTaskData();
    auto others = MainTaskEntity::Of(tasks->GetBranchListDatas(), TaskModel::List::Main);
    auto first = leading ? MakeRef(MainTaskEntity{leading, TaskModel::List::Main}) : nullptr;
    // If the story's chapter waits for one building alone, it stands first, under "What your city needs most".
    if (const auto work = leading && leading->State == TaskState::Running ? tasks->FindLastWork() : nullptr) {
        // This has to happen before `first` is replaced, while it still holds the main task. With
        // main task M, side tasks A and B and story task S, the top cell shows S and the list
        // shows M, A, B.
        others.insert(others.begin(), first);
        first = MakeRef(MainTaskEntity{work, TaskModel::List::Story});
    }
    mainTaskItem->Owner().SetActive(bool(first));
    if (first) mainTaskItem->SetItem(-1, first);
    FillCells(mainTaskScrollView, others);
    ShowWhatIsMissing();
}

void TaskUI::ShowWhatIsMissing() {
    const auto tasks = Model<TaskModel>();
    const bool hasLeading = bool(tasks->GetMainTaskData()), hasOthers = !tasks->GetBranchListDatas().empty();
    noMainTaskGo->SetActive(!hasLeading && hasOthers);
    noTaskGo->SetActive(!hasOthers);
    for (const auto& title : {maskTaskTitleGo, branchTaskTitleGo}) title->SetActive(hasLeading || hasOthers);
}

// ---- The page of the story

void TaskUI::ClickStoryTaskToggle() {
    HideAllGo();
    storyTaskGo->Owner().SetActive(true);
    if (!initStoryTaskDataFlag) InitStoryTaskDatas();
    const auto tasks = Model<TaskModel>();
    if (!tasks->IsOpeningDialogueDue()) return;
    // Marked before the conversation opens, so that a return to this tab does not start it again.
    // IsOpeningDialogueDue is true only if the chapter exists, so the lookup below needs no null
    // check.
    tasks->MarkOpeningShown();
    const auto chapter = PlotTaskManager::Instance()->GetDataByID(tasks->GetCurrentChapter());
    UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {chapter->GetStartDialogue(), true, chapter->GetID()});
}

void TaskUI::InitStoryTaskDatas() {
    InitTabTips();
    if (!(initStoryTaskDataFlag = storyTaskGo->Owner().IsActive())) return;
    storyTaskGo->Show();
    // The button stays gray until all tasks of the chapter are done and their own rewards are
    // claimed, and again once the chapter's reward has been received.
    chapterRewardBtn->SetButtonGray(!Model<TaskModel>()->CanClaimChapter(), AssetManager::Instance()->LoadGrayMat());
}

void TaskUI::ShowGrayTips() {
    // The first tip is for a chapter with unfinished tasks. The second covers finished tasks whose
    // own rewards still have to be claimed.
    const bool isRunning = Model<TaskModel>()->IsGetRewardsStatus() == TaskModel::ChapterState::Running;
    UIManager::ShowNoticeByLangueKey(isRunning ? "Tips.StoryTaskReward" : "Tips.FirstReceiveChapterReward");
}

void TaskUI::ClickChapterRewardBtn() {
    if (LocalPopHintManager::IsShipNewsDue()) return CloseImmediate(false);
    // The chapter's number is read before the order is sent, so the tips window gets the claimed
    // chapter even if the model has moved on by then. The handle is checked because this window
    // may be gone when the reply arrives.
    SendOrder(Msg::GetChapterReward{}, [self = Handle(this), chapter = Model<TaskModel>()->GetCurrentChapter()] {
        if (self) self->CloseImmediate(false);
        UIManager::OpenMenuUI(UIName::UI_ChapterTaskTips, {chapter});
    });
}

// ---- The page of daily tasks

void TaskUI::ClickDailyTaskToggle() {
    HideAllGo();
    dailyTaskGo->SetActive(true);
    if (!initDailyTaskDataFlag) InitDailyTaskData();
    noTaskGo->SetActive(Model<TaskModel>()->GetDailyTaskDatas().empty());
}

void TaskUI::InitDailyTaskData() {
    InitTabTips();
    if (!(initDailyTaskDataFlag = dailyTaskGo->IsActive())) return;
    const auto tasks = Model<TaskModel>();
    claimAll->SetActive(tasks->CountRewardsOfDay() > 1);
    const int points = tasks->GetCurrentScore();
    // A count that is still running would write to the same text as the new one, so it is stopped
    // first.
    counting_.Kill();
    counting_ = Tweener::Count(lastScore, points, kCountTime, this, &TaskUI::ShowScore);
    lastScore = points;
    // The lower bound of 1 prevents a division by zero. With 100 points needed, 60 points fill the
    // slider to 0.6, and 120 points stop at 1.
    const int all = std::max(1, ServerConfigManager::Instance()->GetDailyTaskScore());
    Tweener::Slide(slider, std::min(1.0, static_cast<double>(points) / all), kCountTime);

    for (const auto& box : activitys) box->UpdateBoxStatus(maskManager->GetClickEvent());
    noTaskGo->SetActive(tasks->GetDailyTaskDatas().empty());
    FillCells(dailyScrollView, tasks->GetDailyTaskDatas());
    AddDailyClickArea();
    // Each refill passes here, so the old timer is cancelled first; otherwise the calls of CalTime
    // would pile up.
    CancelCall(&TaskUI::CalTime);
    CallEvery(1, &TaskUI::CalTime);
}

void TaskUI::ClaimDay() { Model<TaskModel>()->ClaimDay(); }

void TaskUI::AddDailyClickArea() {
    for (const auto& box : activitys) maskManager->AddClickArea(box->Owner().Rect());
}

void TaskUI::ShowScore(double points) {
    // The count passes through fractions, which the cast cuts off: 12.7 is shown as 12.
    score->SetText(LocalizationMgr::GetTextForKey("UI.CurrentActivityLevel", {static_cast<int>(points)}));
}

void TaskUI::CalTime() {
    const int left = Countdown::Until(Model<TaskModel>()->GetRefreshTime()).Left();
    // The countdown starts again when the tasks of the new day arrive.
    if (left < 1) return CancelCall(&TaskUI::CalTime);
    refreshTime->SetText(Word("UI.TaskRefresh", {OvrenUtils::GetHoursString(left)}));
}

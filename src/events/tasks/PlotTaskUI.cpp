#include "events/tasks/PlotTaskUI.h"

#include "app/App.h"
#include "city/screen/LocalPopHintManager.h"
#include "core/AudioManager.h"
#include "engine/motion/TweenAnimation.h"
#include "events/tasks/StoryChapterView.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/PlotTask.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(PlotTaskUI, heading, TasksObj, chapterRewardBtn, CloseObj, ChangeBtn, TouchObj, AnimationText, TouchAnimator,
     TipObjs, UnlockingTime, UnlockingEndTime, ClickChapterRewardBtn, ClickChangeBtn, ShowUnlocking)

static constexpr int kStoryUnlockGuide = 6;

void PlotTaskUI::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_StoryTask, &PlotTaskUI::InitStoryTaskDatas);
    currentChapter = Model<TaskModel>()->GetCurrentChapter();
    ShowChapterName();
    CheckTouchUnlock();
    CloseCurSpeak();
}

void PlotTaskUI::OnDestroy() {
    HoldBackKey(false);
    BaseUI::OnDestroy();
}

void PlotTaskUI::ShowChapterName() {
    if (const auto chapter = PlotTaskManager::Instance()->GetDataByID(Model<TaskModel>()->GetCurrentChapter()))
        heading->SetText(Word(chapter->GetName()));
}

void PlotTaskUI::CloseCurSpeak() {
    ChangeBtn->SetCatchesTouches(Model<TaskModel>()->IsOpeningDialogueDue());
    InitStoryTaskDatas();
    OvrenEventManager::SendMessage(EventName::Refresh_MainTask);
    OvrenEventManager::SendMessage(EventName::Refresh_CityTask);
}

void PlotTaskUI::InitStoryTaskDatas() {
    const auto status = Model<TaskModel>()->IsGetRewardsStatus();
    if (status == TaskModel::ChapterState::Rewarded) return CloseImmediate(false);
    TasksObj->Show();
    chapterRewardBtn->SetActive(status == TaskModel::ChapterState::Done);
}

void PlotTaskUI::ClickChapterRewardBtn() {
    const auto tasks = Model<TaskModel>();
    if (tasks->IsGetRewardsStatus() == TaskModel::ChapterState::Running)
        return UIManager::ShowNoticeByLangueKey("Tips.StoryTaskReward");
    if (tasks->IsStoryTaskCanGetRewards()) return UIManager::ShowNoticeByLangueKey("Tips.FirstReceiveChapterReward");
    CloseOnlyInCode();
    if (!LocalPopHintManager::IsShipNewsDue()) tasks->GetChapterReward(currentChapter);
}

void PlotTaskUI::ClickChangeBtn() {
    CloseOnlyInCode();
    Model<TaskModel>()->OpenStorTask();
}

// ---- Unsealing the story at the first visit

void PlotTaskUI::CheckTouchUnlock() {
    constexpr double kWindowOpens = 0.25;
    ShowSeal(false);
    if (Model<PlayerInfoModel>()->IsHaveGuide(kStoryUnlockGuide)) return;
    HoldBackKey(true);
    CallAfter(kWindowOpens, &PlotTaskUI::CheckUnlock);
}

void PlotTaskUI::CheckUnlock() {
    if (!OvrenTaskManager::Instance()->CheckOnceGuide({0}, kStoryUnlockGuide, 0)) return HoldBackKey(false);
    heading->SetText(Word("UI.StoryTaskUnlockTitle"));
    AnimationText->SetText(Word("UI.StoryTaskUnlockTips"));
    ShowSeal(true);
}

void PlotTaskUI::ShowUnlocking() {
    constexpr double kSealTurns = 2;
    if (std::exchange(isUnlocking_, true)) return;
    AudioManager::PlaySfx("Karnvelde_SFX_PlotTaskUnlock");
    TouchAnimator->Play();
    CallAfter(kSealTurns, &PlotTaskUI::EndAnimation);
}

void PlotTaskUI::EndAnimation() { StartRoutine(ShowTips()); }

Routine PlotTaskUI::ShowTips() {
    ShowText();
    for (const auto& tip : TipObjs) {
        tip->SetActive(true);
        co_await Seconds(UnlockingTime / static_cast<double>(TipObjs.size()));
    }
}

void PlotTaskUI::ShowText() {
    std::string lines;
    for (const std::string& key : ServerConfigManager::Instance()->GetPlotTaskUnlockText()) lines += Word(key) + "\n";
    AnimationText->SetText("");
    Tweener::Type(AnimationText, lines, UnlockingTime).SetRealTime().OnComplete(this, &PlotTaskUI::WaitForShowTask);
}

void PlotTaskUI::WaitForShowTask() {
    AnimationText->SetText(Word("UI.StoryTaskUnlockSuccess"));
    CallAfter(UnlockingEndTime, &PlotTaskUI::CompleteAni);
}

void PlotTaskUI::CompleteAni() {
    ShowSeal(false);
    ShowChapterName();
    InitStoryTaskDatas();  // shows the current tasks and the button for the chapter's reward
    HoldBackKey(false);
}

void PlotTaskUI::ShowSeal(bool isShown) {
    TouchObj->SetActive(isShown);
    TasksObj->Owner().SetActive(!isShown);
    CloseObj->SetActive(!isShown);
}

void PlotTaskUI::HoldBackKey(bool isHeld) {
    if (std::exchange(holdsBackKey_, isHeld) != isHeld && App::Instance()) App::Instance()->SetCanQuitGame(isHeld);
}

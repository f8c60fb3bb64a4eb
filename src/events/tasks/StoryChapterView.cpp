#include "events/tasks/StoryChapterView.h"

#include "city/bag/ItemCells.h"
#include "city/bag/ItemInfoEntity.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "events/tasks/MainTaskItem.h"
#include "gds/PlotTask.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(StoryChapterView, chapterNumber, chapterName, chapterDesc, progress, progressBar, rewards, chapterRewardBtn, tasks,
     unlockGo, unlockCondition, ClickChapterRewardBtn)
TEMPLATES(StoryChapterView, "StoryChapter")

using ChapterState = TaskModel::ChapterState;

void StoryChapterView::Show() {
    const auto model = Model<TaskModel>();
    const auto rows = PlotTaskManager::Instance();
    const auto next = model->IsGetRewardsStatus() == ChapterState::Rewarded
                          ? rows->GetDataByID(model->GetCurrentChapter() + 1)
                          : nullptr;
    const auto chapter = next ? next : rows->GetDataByID(model->GetCurrentChapter());
    if (!chapter) return;
    chapterNumber->SetText(LocalizationMgr::GetTextForKey("UI.Chapter", {chapter->GetID()}));
    chapterName->SetText(LocalizationMgr::GetTextForKey(chapter->GetName()));
    chapterDesc->SetText(LocalizationMgr::GetTextForKey(chapter->GetDes()));
    FillCells(rewards, TaskModel::GetRewards(chapter->GetChapterAward()));
    tasks->Owner().SetActive(!next);
    unlockGo->SetActive(bool(next));
    unlockCondition->SetText(LocalizationMgr::GetTextForKey("UI.TaskOpeningCondition", {chapter->GetCitylv()}));
    ShowTasks(*chapter);
}

void StoryChapterView::ShowTasks(const Ovren::GDS::PlotTask& chapter) {
    const auto model = Model<TaskModel>();
    const bool isOpen = chapter.GetID() == model->GetCurrentChapter();
    const auto list = isOpen ? model->GetStoryTaskList() : std::vector<TaskModel::Task>();
    const auto taken = std::ranges::count(list, int{TaskState::Taken}, &Msg::TaskInfo::State);
    progress->SetText(LocalizationMgr::GetTextForKey("UI.TaskSchedule", {taken, list.size()}));
    progress->Owner().SetActive(isOpen);
    progressBar->Owner().SetActive(isOpen);
    progressBar->SetValue(static_cast<double>(taken) / std::max<double>(1, static_cast<double>(list.size())));

    const ChapterState state = model->IsGetRewardsStatus();
    chapterRewardBtn->Owner().SetActive(state != ChapterState::Rewarded);
    UIManager::SetButtonInteractable(chapterRewardBtn,
                                     state == ChapterState::Done && !model->IsStoryTaskCanGetRewards());
    if (isOpen) FillCells(tasks, MainTaskEntity::Of(list, TaskModel::List::Story));
}

// It can be tapped at any time, and says what is missing.
void StoryChapterView::ClickChapterRewardBtn() {
    const auto model = Model<TaskModel>();
    if (model->IsGetRewardsStatus() == ChapterState::Running)
        return UIManager::ShowNoticeByLangueKey("Tips.StoryTaskReward");
    if (model->IsStoryTaskCanGetRewards()) return UIManager::ShowNoticeByLangueKey("Tips.FirstReceiveChapterReward");
    UIManager::CloseAllUi();
    model->GetChapterReward();
}

#include "events/tasks/StoryChapterView.h"

#include "city/bag/ItemInfoEntity.h"
#include "content/AssetManager.h"
#include "events/tasks/MainTaskItem.h"
#include "gds/PlotTask.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(StoryChapterView, chapterNumber, chapterName, chapterDesc, chapterPicture, progress, progressBar, chapterRewardGo,
     rewardTf, tasks, unlockGo, unlockName, unlockCondition)

void StoryChapterView::Show() {
    const auto model = Model<TaskModel>();
    const auto current = PlotTaskManager::Instance()->GetDataByID(model->GetCurrentChapter());
    const auto next = PlotTaskManager::Instance()->GetDataByID(model->GetCurrentChapter() + 1);
    const bool isRunning = current && model->IsGetRewardsStatus() != TaskModel::ChapterState::Rewarded;
    if (const auto chapter = current ? current : next) {
        chapterNumber->SetText(Word("UI.Chapter", {chapter->GetID()}));
        chapterName->SetText(Word(chapter->GetName()));
        chapterDesc->SetText(Word(chapter->GetDes()));
        chapterPicture->SetSprite(AssetManager::Instance()->LoadSprite(fmt::format("chapter_{}", chapter->GetID()),
                                                                       AssetManager::UISprite_Path_Bigimage));
    }
    tasks->Owner().SetActive(isRunning);
    chapterRewardGo->SetActive(isRunning);
    unlockGo->SetActive(!isRunning);
    if (isRunning) {
        OvrenUtils::AddItems(TaskModel::GetRewards(current->GetChapterAward()), rewardTf, dataCellList,
                             "NoItemName_cell");
        ShowTasks();
    } else if (next) {
        unlockName->SetText(Word(next->GetName()));
        unlockCondition->SetText(Word("UI.TaskOpeningCondition", {next->GetCitylv()}));
    } else {
        unlockName->SetText(Word("UI.AllTasksDone"));
        unlockCondition->SetText("");
    }
}

void StoryChapterView::ShowTasks() {
    auto list = Model<TaskModel>()->GetStoryTaskList();
    // A mission with a hero who joins only tomorrow stands below the tasks that the player can do today.
    std::ranges::stable_sort(list, {},
                             [](const auto& task) { return std::pair(-task->State, TaskModel::IsHeroAwaited(*task)); });
    const auto taken = std::ranges::count(list, int{TaskState::Taken}, &Msg::TaskInfo::State);
    progress->SetText(Word("UI.TaskSchedule", {taken, list.size()}));
    progressBar->SetValue(static_cast<double>(taken) / std::max<double>(1, static_cast<double>(list.size())));
    FillCells(tasks, MainTaskEntity::Of(list, TaskModel::List::Story));
}

// The chapters of the story: how they open, and what follows when they are done.
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "events/tasks/TaskModel.h"
#include "gds/PlotTask.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

namespace {

std::string KeyOf(int chapter) {
    return "chapter_star_" + std::to_string(chapter);
}  // the player has heard how it begins

auto Chapter(int id) { return PlotTaskManager::Instance()->GetDataByID(id); }

void Report(int what, int id) {
    OvrenLocalEventLogManager::RecordEventByGameServer("newstages", fmt::format("{}{}0", what, id));
}

void Play(int video, const Delegate<void()>& then) {
    if (video < 1) return then();
    OvrenUtils::OpenVideo(video, then);
}

void Tell(const Values& conversation, Delegate<void()> then) {
    const auto window = Cast<ExpeditionPlotUI>(UIManager::OpenMenuUI(UIName::UI_Chapter_fulltips, conversation));
    if (!window) return then();
    window->DialogFinishHandler = std::move(then);
}

}  // namespace

TaskModel::ChapterState TaskModel::IsGetRewardsStatus() const {
    if (getChapterReward) return ChapterState::Rewarded;
    const bool isRunning = std::ranges::any_of(storyTaskList, [](const Task& task) {
        return task->State != TaskState::Done && task->State != TaskState::Taken;
    });
    return isRunning ? ChapterState::Running : ChapterState::Done;
}

bool TaskModel::IsAllStoryTaskDone() const {
    return storyTaskList.empty() || (IsGetRewardsStatus() == ChapterState::Rewarded && !Chapter(currentChapter + 1));
}

bool TaskModel::IsLevelOpen() const { return isLevelOpen && StarTaskDialog(); }

// ---- How a chapter begins

bool TaskModel::StarTaskDialog() const {
    const auto chapter = Chapter(currentChapter);
    return chapter && chapter->GetStartDialogue() > 0 &&
           PlayerPreferenceData::GetIntFromPref(KeyOf(currentChapter)) < 1;
}

void TaskModel::OpenStorTask() {
    if (IsAllStoryTaskDone()) {
        UIManager::OpenMenuUI(UIName::UI_Task);
        return;
    }
    if (!StarTaskDialog()) return OpenStory();
    const auto chapter = Chapter(currentChapter);
    Tell({chapter->GetStartDialogue(), true, currentChapter},
         {this, [=, this] {
              Play(chapter->GetBeforeChapterVideo(), {this, &TaskModel::OpenStory});
          }});
}

void TaskModel::OpenStory() const {
    PlayerPreferenceData::SaveIntToPref(KeyOf(currentChapter), 1);
    UIManager::OpenMenuUI(UIName::UI_Plot_win);
    OvrenEventManager::SendMessage(EventName::Refresh_CityTask);
}

// ---- How it ends

void TaskModel::GetChapterReward() {
    const auto chapter = Chapter(currentChapter);
    if (!chapter) return;
    AskServer(RouteName::GetChapterReward, Msg::GetChapterReward{}, [chapter] {
        Report(8, chapter->GetID());
        UIManager::OpenRewardsTips(
            GetRewards(chapter->GetChapterAward()), [chapter] { OpenEndStory(chapter); },
            /*isWait=*/chapter->GetEndDialogue() > 0);
    });
}

void TaskModel::OpenEndStory(const Ref<Ovren::GDS::PlotTask>& chapter) {
    UIManager::CloseAllUi();
    const auto goOn = [chapter] {
        if (const int video = chapter->GetAfterRewardVideo(); video > 0) Report(9, video);
        Play(chapter->GetAfterRewardVideo(), [chapter] { OpenStoryLimit(chapter->GetID()); });
    };
    if (chapter->GetEndDialogue() < 1) return goOn();
    Tell({chapter->GetEndDialogue(), false, 0}, goOn);
}

void TaskModel::OpenStoryLimit(int chapter) {
    const auto model = Model<TaskModel>();
    if (!model || !Chapter(chapter + 1)) return;
    if (UIManager::GetCityUI()) {
        Report(10, chapter + 1);
        model->OpenStorTask();
    }
    OvrenEventManager::SendMessage(EventName::StoryTaskFinish);
}

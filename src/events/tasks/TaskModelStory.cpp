// The part of TaskModel about the chapters of the story: how they open, and what follows when they are done.
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/screen/FeastUI.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "events/tasks/TaskModel.h"
#include "gds/PlotTask.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/windows/RewardPopup.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr const char* kAnnouncedKey = "isLevelOpen";

// Returns the key under which the device stores that the player has seen the beginning of the chapter.
std::string KeyOf(int chapter) { return "chapter_star_" + std::to_string(chapter); }

auto Chapter(int id) { return PlotTaskManager::Instance()->GetDataByID(id); }

void Report(int what, int id) {
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::newstages, fmt::format("{}{}0", what, id));
}

void Play(int video, const Delegate<void()>& then) {
    if (video < 1) return then();
    OvrenUtils::OpenVideo(video, then);
}

void Tell(const Values& conversation, Delegate<void()> then) {
    if (conversation[0].As<int>() < 1) return then();
    const auto window = Cast<ExpeditionPlotUI>(UIManager::OpenMenuUI(UIName::UI_Chapter_fulltips, conversation));
    if (!window) return then();
    window->DialogFinishHandler = std::move(then);
}

}  // namespace

bool TaskModel::CanClaimChapter() const {
    return IsGetRewardsStatus() == ChapterState::Done && !IsStoryTaskCanGetRewards();
}

TaskModel::ChapterState TaskModel::IsGetRewardsStatus() const {
    if (getChapterReward) return ChapterState::Rewarded;
    const bool isRunning = std::ranges::any_of(
        storyTaskList, [](const Task& task) { return task->State == 0 || task->State == TaskState::Running; });
    return isRunning ? ChapterState::Running : ChapterState::Done;
}

bool TaskModel::IsAllStoryTaskDone() const { return getChapterReward && !Chapter(currentChapter + 1); }

// Sorts the chapter's tasks: those that can be claimed come first, then the others in the order of the table.
void TaskModel::SortStory() {
    const auto chapter = Chapter(currentChapter);
    const auto order = chapter ? chapter->GetChapterTask() : std::vector<int32_t>();
    std::ranges::stable_sort(storyTaskList, {}, [&](const auto& task) {
        return std::pair(-task->State, std::ranges::find(order, task->TaskId) - order.begin());
    });
}

// ---- How a chapter begins

// Stores on the device that a new chapter is announced, and restores the announcement after a restart, because the
// server reports the chapter only once. The announcement ends when the player has seen the chapter's beginning.
void TaskModel::KeepAnnouncement() {
    if (isLevelOpen) return PlayerPreferenceData::SaveIntToPref(kAnnouncedKey, 1);
    if (PlayerPreferenceData::GetIntFromPref(kAnnouncedKey) != 1) return;
    isLevelOpen = PlayerPreferenceData::GetIntFromPref(KeyOf(currentChapter)) < 1;
    if (!isLevelOpen) PlayerPreferenceData::SaveIntToPref(kAnnouncedKey, 0);
}

bool TaskModel::StarTaskDialog() const {
    return Chapter(currentChapter) && PlayerPreferenceData::GetIntFromPref(KeyOf(currentChapter)) < 1;
}

bool TaskModel::IsOpeningDialogueDue() const {
    return StarTaskDialog() && Chapter(currentChapter)->GetStartDialogue() > 0;
}

void TaskModel::MarkOpeningShown() {
    PlayerPreferenceData::SaveIntToPref(KeyOf(currentChapter), 1);
    SetLevelOpen(false);
    OvrenEventManager::SendMessage(EventName::Refresh_CityTask);
}

void TaskModel::OpenStorTask() {
    if (getChapterReward) {  // true while no chapter runs: before the first, between two, and after the last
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

void TaskModel::OpenStory() {
    MarkOpeningShown();
    UIManager::OpenMenuUI(UIName::UI_Plot_win);
}

// ---- The end of a chapter

void TaskModel::GetChapterReward(int curChapter, const Action& action) {
    const auto chapter = Chapter(currentChapter);
    if (!chapter) return action();
    const int film = chapter->GetAfterRewardVideo();
    const auto goOn = [=] {
        UIManager::CloseAllUi();
        if (!OpenStoryLimit(curChapter)) action();
    };
    const auto showFilm = [=] {
        if (film > 0) Report(9, film);
        UIManager::CloseAllUi();
        Play(film, goOn);
    };
    SendOrder(Msg::GetChapterReward{}, [=] {
        Report(8, chapter->GetID());
        const auto glow = AssetManager::Instance()
                              ->LoadPrefab(UIName::UI_RewardGet_BackAnimation)
                              ->Instantiate(UIManager::GetWindowRoot());
        Feast::OfChapter(*chapter).Show(*glow);
        const auto closed = [=] {
            if (glow) glow->Destroy();
            UIManager::DestroyWorldModel();
            UIManager::CloseAllUi();
            OpenEndStory(chapter, showFilm);
        };
        const auto rewards = UIManager::OpenRewardsTips(GetRewards(chapter->GetChapterAward()), closed,
                                                        /*isWait=*/chapter->GetEndDialogue() > 0 || film > 0);
        if (!rewards) return;
        // Larger than other rewards, and below the crew.
        rewards->Owner().SetLocalScale(Vector3(1.15f));
        rewards->Owner().SetLocalPosition({0, -420, 0});
    });
}

void TaskModel::OpenEndStory(const Ref<Ovren::GDS::PlotTask>& chapter, const Action& action) {
    Tell({chapter->GetEndDialogue(), false, 0}, action);
}

bool TaskModel::OpenStoryLimit(int chapter) {
    if (!Chapter(chapter + 1)) return false;
    if (const auto city = UIManager::GetCityUI()) {
        city->OnResume();
        Report(10, chapter + 1);
        if (const auto tasks = Model<TaskModel>(); !tasks->getChapterReward) tasks->OpenStorTask();
    }
    OvrenEventManager::SendMessage(EventName::StoryTaskFinish);
    return true;
}

/*
 * Picks the task to show on the main screen, words tasks in the player's language, counts waiting
 * rewards and requests them from the server. The task lists come from `Get` and may be null, so
 * each use checks for that. What a task demands and earns is looked up in the data tables by its
 * id. Requesting a reward changes no list here; the state of the tasks stays as the lists give it.
 */
#include "events/TaskModel.h"

#include "city/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "gds/Army.h"
#include "gds/DailyTaskBox.h"
#include "gds/Effect.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroQuality.h"
#include "gds/ItemNew.h"
#include "gds/LibiaryTech.h"
#include "gds/PlotTask.h"
#include "gds/TaskTypeNew.h"
#include "gds/UnitType.h"
#include "msg/task.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "player/ItemInfoEntity.h"
#include "protocol/RouteName.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

namespace {

// These values are sent to the server as the TaskType of GetMainTaskReward.
enum TaskList { kMainTasks = 1, kStory = 2 };
// The task targets for which IsUnderWay can look up a job.
enum Kind { kUpgrade = 1102, kResearch = 1202 };

// Looks up a row by its id and translates the key that `name` returns. An id without a row gives
// an empty text.
template <class Manager, class Getter>
std::string NameIn(int id, Getter name) {
    const auto row = Manager::Instance()->GetDataByID(id);
    return row ? LocalizationMgr::GetTextForKey(std::invoke(name, *row)) : "";
}

// What a number in a task stands for, by the kind that the table of task types says.
std::string Shown(int parameter, int description) {
    using namespace Ovren::GDS;
    // Kind 1 with parameter 3 looks up the key "Resource.R3". Kinds that aren't listed, and the 0
    // that GetTaskDesc passes for a missing kind, show the plain number.
    switch (description) {
        case 1: return LocalizationMgr::GetTextForKey("Resource.R" + std::to_string(parameter));
        case 2: return NameIn<BuildingTypeManager>(parameter, &BuildingType::GetName);
        case 3: return NameIn<LibiaryTechManager>(parameter, &LibiaryTech::GetLibiaryTechName);
        case 4: return NameIn<ExpeditionMissionManager>(parameter, &ExpeditionMission::GetBattleField);
        case 5: return NameIn<HeroQualityManager>(parameter, &HeroQuality::GetHeroQualityName);
        case 6: return NameIn<UnitTypeManager>(parameter, &UnitType::GetUnitTypeName);
        case 7: return NameIn<ArmyManager>(parameter, &Army::GetUnitName);
        case 8: return NameIn<ItemNewManager>(parameter, &ItemNew::GetName);
        case 99: return NameIn<EffectManager>(parameter, &Effect::GetName);
        default: return std::to_string(parameter);
    }
}

// Somebody works on it, so the player can do something else.
bool IsUnderWay(const Msg::TaskInfo& task) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task.TaskId);
    if (!row || row->GetTaskTargetParameter().empty()) return false;
    // The first parameter is the building type for an upgrade, but the technology for research,
    // which takes place in the library.
    const int subject = row->GetTaskTargetParameter()[0];
    const int building = row->GetTaskTarget() == kResearch ? int{BuildType::Library} : subject;
    if (row->GetTaskTarget() != kUpgrade && row->GetTaskTarget() != kResearch) return false;
    const auto job =
        Model<JobModel>()->GetJobOperationByBlockId(Model<BuildingInfoModel>()->GetBlockIdByType(building));
    // For an upgrade, any job at the building counts. Research must match as well: a library busy
    // with technology 7 does nothing for a task that wants technology 5.
    return job && (row->GetTaskTarget() == kUpgrade || job->id == subject);
}

// Reads the id from the second number of each entry and the count from the third: {1, 50, 20}
// gives 20 of item 50. Shorter entries are skipped.
std::vector<Ref<ItemInfoEntity>> RewardsIn(const std::vector<std::vector<int32_t>>& shown) {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& reward : shown)
        if (reward.size() > 2)
            items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = reward[1], .count = reward[2]}));
    return items;
}

template <class Tasks>
bool HasReward(const Ref<Tasks>& list) {
    return list && std::ranges::any_of(list->Tasks, [](const auto& task) { return task->State == TaskModel::kDone; });
}

}  // namespace

void TaskModel::Remind() {
    for (const EventName change :
         {EventName::Refresh_MainTask, EventName::Refresh_StoryTask, EventName::Refresh_CityTask,
          EventName::Refresh_UnGetRewards, EventName::ShipGrowthRefresh})
        OvrenEventManager::SendMessage(change);
}

std::string TaskModel::GetTaskDesc(const Ovren::GDS::MainTask& task) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(task.GetTaskTarget());
    const auto& parameters = task.GetTaskTargetParameter();
    Values shown;
    // Kinds and parameters belong together by position. Parameters {3, 10} with the kinds {2} show
    // the name of building type 3 and the number 10.
    for (size_t i = 0; i < parameters.size(); ++i)
        shown.push_back(
            Shown(parameters[i], kind && i < kind->GetDescriptionType().size() ? kind->GetDescriptionType()[i] : 0));
    return LocalizationMgr::GetTextForKey(task.GetDescribe(), shown);
}

// ---- The task for the main screen: the story's, as long as there is one

std::optional<CityTaskTipsEntity> TaskModel::GetCityTaskTips() const {
    const auto story = Get<Msg::StoryTasks>();
    if (const auto task = FindStoryTask()) return CityTaskTipsEntity{task->TaskId, story->Chapter, task->State};
    // Reached only if no story task is running or done. While the chapter's reward is still to be
    // taken, its first task stands in, and the final `true` marks this case.
    if (story && !story->Tasks.empty() && !story->ChapterRewardGot)
        return CityTaskTipsEntity{story->Tasks[0]->TaskId, story->Chapter, story->Tasks[0]->State, true};
    // The -1 stands in place of a chapter, so that GetMainTaskReward recognizes a task of the main
    // list.
    if (const auto task = FindMainTask()) return CityTaskTipsEntity{task->TaskId, -1, task->State};
    return std::nullopt;
}

// Prefers the first task that is at least done, wherever it is in the list. Otherwise it takes the
// first running task that nobody works on yet, and if all are under way, the first running one.
// With A being built and B untouched, the result is B.
Ref<Msg::TaskInfo> TaskModel::FindStoryTask() const {
    const auto story = Get<Msg::StoryTasks>();
    Ref<Msg::TaskInfo> running, waiting;
    if (!story) return nullptr;
    for (const auto& task : story->Tasks) {
        if (task->State >= kDone) return task;
        if (task->State == kRunning && !running && !IsUnderWay(*task)) running = task;
        if (task->State == kRunning && !waiting) waiting = task;
    }
    return running ? running : waiting;
}

Ref<Msg::TaskInfo> TaskModel::FindMainTask() const {
    const auto tasks = Get<Msg::MainTasks>();
    if (!tasks) return nullptr;
    for (const auto& task : tasks->Tasks) {
        const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
        // The order of the list decides between several recommended tasks.
        if (row && row->GetIsRecommend() && task->State >= kRunning) return task;
    }
    return nullptr;
}

// ---- What waits

int TaskModel::GetTaskRedTip() const {
    int count = 0;
    const auto countDone = [&](const auto& list) {
        if (list) count += static_cast<int>(std::ranges::count(list->Tasks, int{kDone}, &Msg::TaskInfo::State));
    };
    countDone(Get<Msg::MainTasks>());
    const auto daily = Get<Msg::DailyTasks>();
    countDone(daily);
    if (!daily) return count;
    // A box counts once the score reaches its threshold, unless its id is among those already
    // rewarded. With a score of 60, boxes at 20, 40 and 80, and the first one taken, this adds 1.
    for (const auto& [id, box] : DailyTaskBoxManager::Instance()->GetAllDataDict())
        if (box->GetBoxScore() <= daily->Score &&
            std::ranges::find(daily->ScoreRewardIds, id) == daily->ScoreRewardIds.end())
            ++count;
    return count;
}

bool TaskModel::IsStoryTaskCanGetRewards() const { return HasReward(Get<Msg::StoryTasks>()); }

// No story at all counts as done, too. Otherwise the last chapter is the one whose number plus 1
// has no row in the table, so chapters must be numbered without gaps.
bool TaskModel::IsAllStoryTaskDone() const {
    const auto story = Get<Msg::StoryTasks>();
    return !story || (story->ChapterRewardGot && !PlotTaskManager::Instance()->GetDataByID(story->Chapter + 1));
}

// ---- Taking it

void TaskModel::GetMainTaskReward(const CityTaskTipsEntity& task) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task.taskId);
    if (!row) return;
    const int list = task.plotId < 1 ? kMainTasks : kStory;
    // The items are worked out from the table now and captured by value, so the callback depends
    // on neither the row nor this model.
    AskServer(RouteName::GetMainTaskReward, Msg::GetMainTaskReward{.TaskId = task.taskId, .TaskType = list},
              [rewards = RewardsIn(row->GetRewardShow())] { UIManager::OpenRewardsTips(rewards); });
}

// The request names no chapter; the local one only determines which items are shown.
void TaskModel::GetChapterReward() {
    const auto story = Get<Msg::StoryTasks>();
    const auto chapter = story ? PlotTaskManager::Instance()->GetDataByID(story->Chapter) : nullptr;
    if (!chapter) return;
    AskServer(RouteName::GetChapterReward, Msg::GetChapterReward{},
              [rewards = RewardsIn(chapter->GetChapterAward())] { UIManager::OpenRewardsTips(rewards); });
}

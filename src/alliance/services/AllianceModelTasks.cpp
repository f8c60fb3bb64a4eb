// The part of AllianceModel about tasks that the members of an alliance fulfil together.
#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueTask.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/AllianceWeek.h"
#include "rules/RewardRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

// Replaces the whole list at each push rather than merging it. The progress, claims and chest
// methods below read AllianceTask, so they all switch to the new state together.
void AllianceModel::UpdateAllianceTask(const Ref<Msg::AllianceTaskList>& list) {
    AllianceTask = list;
    // `sendGiftIndex` is the stage of the next chest. Loops start at this number, so it must not be negative.
    list->sendGiftIndex = std::max(0, list->sendGiftIndex);
    // Sent after the list is stored and corrected, so that a listener that asks the model for
    // progress or chests gets the new numbers.
    OvrenEventManager::SendMessage(EventName::AllianceTaskRefresh);
    NotifyUITip(0);
}

// Fetches the list of tasks, which arrives as a push.
void AllianceModel::RefreshTaskMessage() { FetchFromServer<Msg::Result>(Msg::LoadAllianceTaskList{}, {}); }

// Scans the whole table and builds a new vector at each call. A task counts only if its zone ID
// equals the current map size.
AllianceModel::Tasks AllianceModel::GetLeagueTask() {
    Tasks tasks;
    for (const auto& [id, task] : LeagueTaskManager::Instance()->GetAllDataDict())
        if (task->GetServerZoneID() == MapGridManager::GetMapSize()) tasks.push_back(task);
    return tasks;
}

int AllianceModel::GetTaskGoal(const Ovren::GDS::LeagueTask& task) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(task.GetTaskType());
    // The task type gives the place of the goal among the parameters, counted from 1: position 2
    // reads GetParameter()[1]. Position 0 gives -1, which the cast turns into a huge index, so the
    // size check below fails and the goal is 1. An unknown type reads the first parameter.
    const auto place = static_cast<size_t>(kind ? kind->GetParameterPosition() - 1 : 0);
    return place < task.GetParameter().size() ? task.GetParameter()[place] : 1;
}

int AllianceModel::GetGoalOfWeek() {
    return AllianceWeek::GoalOf(AllianceWeek::At(OvrenUtils::GetCurrentSeverTime()), GetLeagueTask());
}

std::string AllianceModel::GetOwnPartText() const {
    return Word("UI.OwnPartOfGoal", {GetTaskProgress(AllianceWeek::kOwnPart)});
}

// Progress is kept for each group, not for each task, so tasks of one group share a number. With
// progress 30, goals of 10 and 20 are reached and a goal of 50 is not. A group without an entry
// has 0.
int AllianceModel::GetTaskProgress(int group) const {
    const int32_t* progress = AllianceTask->progress.Find(group);
    return progress ? *progress : 0;
}

// Counts reached tasks whether or not their rewards are claimed, so claiming doesn't move the
// alliance away from its next chest.
int AllianceModel::GetTaskAchCount() const {
    const Tasks tasks = GetLeagueTask();
    return static_cast<int>(std::count_if(tasks.begin(), tasks.end(), [this](const Task& task) {
        return GetTaskProgress(task->GetGroupId()) >= GetTaskGoal(*task);
    }));
}

bool AllianceModel::CheckClaim(int id) const {
    const auto& claimed = AllianceTask->getIndex;
    return std::find(claimed.begin(), claimed.end(), id) != claimed.end();
}

bool AllianceModel::CanClaim(const Ovren::GDS::LeagueTask& task) const {
    return !CheckClaim(task.GetId()) && GetTaskProgress(task.GetGroupId()) >= GetTaskGoal(task);
}

// With `sendGiftIndex` 2, the chests of stages 0 and 1 count as sent and stage 2 is next.
bool AllianceModel::CheckBoxState(int stage) const { return stage < AllianceTask->sendGiftIndex; }

bool AllianceModel::CheckCanSendState(int stage) const {
    const auto& points = ServerConfigManager::Instance()->GetLeagueTaskBoxPoint();
    // `stage` must be a valid position in the list of box points, which holds the number of
    // reached tasks that each chest needs.
    return IsLeader() && !CheckBoxState(stage) && GetTaskAchCount() >= points.at(stage);
}

int AllianceModel::CheckTaskRedPointCount() const {
    // Must come first: outside an alliance the answer is 0 without reading AllianceTask.
    if (!IsInAlliance()) return 0;
    auto count = std::ranges::count_if(GetLeagueTask(), [this](const Task& task) { return CanClaim(*task); });
    const auto stages = std::ssize(ServerConfigManager::Instance()->GetLeagueTaskBoxPoint());
    // Adds one for each unsent chest that the leader can send now. With `sendGiftIndex` 1, box
    // points 2, 4 and 6 and five reached tasks, stage 1 counts and stage 2 doesn't. Other members
    // add nothing here.
    for (int stage = AllianceTask->sendGiftIndex; stage < stages; ++stage) count += CheckCanSendState(stage);
    return static_cast<int>(count);
}

std::vector<Ref<ItemInfoEntity>> AllianceModel::GetTaskRewards(const Ovren::GDS::LeagueTask& task) {
    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const auto& reward : RewardRules::ItemsFor(task.GetReward(), Model<BuildingInfoModel>()->GetShipLevel()))
        rewards.push_back(ItemInfoEntity::Of(reward.at(0), reward.at(1)));
    return rewards;
}

// Claims all given tasks with one order and shows their joined rewards in one window. CanClaim
// isn't consulted here, so the choice of tasks is up to the caller. The rewards are worked out
// before sending, with the ship level of that moment.
void AllianceModel::ClaimTasks(const Tasks& tasks) {
    Msg::GetAllianceTaskReward request;
    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const Task& task : tasks) {
        request.rewardIds.push_back(task->GetId());
        rewards = ItemInfoEntity::Joined(rewards, GetTaskRewards(*task));
    }
    if (!tasks.empty())
        SendOrder(request, [rewards] {
            if (!rewards.empty()) UIManager::OpenRewardsTips(rewards);
        });
}

// The order names no stage, and `sendGiftIndex` isn't raised here. The model takes the new stage
// from the next list given to UpdateAllianceTask.
void AllianceModel::SendTaskGift() {
    SendOrder(Msg::SendAllianceTaskGift{}, [] { UIManager::ShowNoticeByLangueKey("Tips.AllianceSupplySharing"); });
}

// Activities that give the player tasks, such as those of the first week.
#include "gds/BuffState.h"
#include "gds/ServerConfig.h"
#include "rules/BuffId.h"
#include "rules/MissionRules.h"
#include "rules/RewardRules.h"
#include "server/city/Bag.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"

namespace server {

namespace {

using RewardRules::kHoursOfOrders;

TaskGoal GoalOf(const Msg::TaskInfo& task) { return {task.taskType, task.param}; }

Ref<Ovren::GDS::ActTask> RowOfTask(const Msg::TaskInfo& task) {
    return ActTaskManager::Instance()->GetDataByID(task.TaskId);
}

// Returns the reward of a task. In activities of the type BigRewardsActivity, the last task brings the items in the
// column LoopRechargeReward of the table ActivityCenter instead of its own reward.
ItemPairs RewardOfTask(const Participation& part, const Ref<Msg::TaskInfo>& task) {
    if (part.row.GetType() == ActivityType::BigRewardsActivity && task == part.info.Tasks.back())
        return part.row.GetLoopRechargeReward();
    ItemPairs items;
    for (const auto& reward : task->reward) items.push_back({reward->id, reward->count});
    return items;
}

// Updates the open tasks of the first-week activity, which opens new ones every day. What the player did before counts,
// too. After the activity's last day, nothing is updated any more. The goals are read from the table, as the client
// does: an update can change them while the activity runs.
void AdvanceFirstWeek(const Participation& part) {
    const int64_t day = (part.player.Now() - part.info.startTime) / kDay + 1;
    if (day > ServerConfigManager::Instance()->GetCommanderMissionDuration()) return;
    for (const auto& task : part.info.Tasks)
        if (const auto row = RowOfTask(*task); row && row->GetStartTime() <= day) {
            const TaskGoal goal(row->GetTaskType(), row->GetParameter());
            ShowProgress(*task, goal, TaskKind::Reached(part.player, goal));
        }
}

ItemPairs BoxesOfWeek(const Participation& part) {
    if (part.info.boxCount < 1) return {};
    return {{part.TaskRows().at(0)->GetBoxReward().at(0), part.info.boxCount}};
}

void EndFirstWeek(const Participation& part) {
    MailWhatWaits(part);
    MailPairs(part.player, SystemMailId::LeftOver, {std::to_string(part.info.id)}, BoxesOfWeek(part));
}

void CountDaysOfPlay(const Participation& part) {
    const int64_t today = part.player.Now() / kDay;
    if (part.player.IsOnline() && std::exchange(part.standing.since, today) != today) ++part.standing.count;
    for (const auto& task : part.info.Tasks) ShowProgress(*task, GoalOf(*task), part.standing.count);
}

const Timer newOrders("NewOrders", [](Player& player, int64_t) { RefreshTasks(player); });

void AdvanceOrders(const Participation& part) {
    constexpr int64_t kRound = kHoursOfOrders * 3600;
    const int64_t round = part.player.Now() / kRound * kRound;
    if (std::exchange(part.standing.since, round) != round) {
        MailWhatWaits(part);
        BeginTasks(part);
        part.info.resetTime = kHoursOfOrders;
        newOrders.Start(part.player, part.info.id, round + kRound);
    }
    AdvanceTasks(part);
}

}  // namespace

// Returns the rematch that the task asks for, or 0.
static int RematchOf(const Ovren::GDS::ActTask& row) {
    const int mission = row.GetTaskType() == TaskKindId::WinMission ? row.GetParameter().at(0) : 0;
    return IsRematch(mission) ? mission : 0;
}

// Returns the group of tasks that the player gets. Returning events grow: a group's number is the level of the ship
// from which on it replaces the smaller ones. A run keeps its group to the end.
static int GroupOf(const Participation& part) {
    if (const auto first = part.info.Tasks.empty() ? nullptr : RowOfTask(*part.info.Tasks.front()))
        return first->GetGroupId();
    const int ship = City(part.player).ShipLevel();
    int group = 0;
    for (const auto& row : part.TaskRows())
        if (row->GetGroupId() <= ship) group = std::max(group, row->GetGroupId());
    return group;
}

// Gives the player the tasks that open on the activity's first `day` days. Those that the player has already stay.
static void OpenTasks(const Participation& part, int64_t day) {
    auto& campaign = part.player.Get<Msg::ExpeditionList>();
    // The groups of the first week are tabs instead, which all players get.
    const bool hasTabs = part.row.GetType() == ActivityType::SevenDaysActivity;
    const int group = GroupOf(part);
    for (const auto& row : part.TaskRows()) {
        const int rematch = RematchOf(*row);
        const bool isTooEarly = rematch > campaign.curExpeditionId;  // the player hasn't met this enemy yet
        if (row->GetStartTime() > day || isTooEarly || (row->GetGroupId() != group && !hasTabs) ||
            FindWith(part.info.Tasks, &Msg::TaskInfo::TaskId, row->GetID()) ||
            !TaskKind::IsFor(part.player, {row->GetTaskType(), row->GetParameter()}))
            continue;
        // An enemy who returns in a later run can be beaten again.
        if (rematch > 0 && std::erase_if(campaign.expeditions, [&](const auto& won) { return won->id == rematch; }) > 0)
            part.player.Push(campaign);
        const auto task = MakeRef(Msg::TaskInfo{.TaskId = row->GetID(),
                                                .State = TaskState::Running,
                                                .taskType = row->GetTaskType(),
                                                .param = row->GetParameter(),
                                                .reward = AsRewards(row->GetReward())});
        part.info.Tasks.push_back(task);
        part.standing.before.push_back(TaskKind::Reached(part.player, GoalOf(*task)));
    }
}

void BeginTasks(const Participation& part) {
    part.info.Tasks.clear();
    part.standing.before.clear();
    OpenTasks(part, std::numeric_limits<int64_t>::max());
}

void AdvanceTasks(const Participation& part) {
    for (size_t i = 0; i < part.info.Tasks.size(); ++i) {
        Msg::TaskInfo& task = *part.info.Tasks[i];
        ShowProgress(task, GoalOf(task), TaskKind::Reached(part.player, GoalOf(task)) - part.standing.before[i]);
    }
}

void MailWhatWaits(const Participation& part) {
    ItemPairs items;
    for (const auto& task : part.info.Tasks)
        if (task->State == TaskState::Done) std::ranges::copy(RewardOfTask(part, task), std::back_inserter(items));
    MailPairs(part.player, SystemMailId::LeftOver, {std::to_string(part.info.id)}, items);
}

// Gives the player the buff that belongs to the event, if the event has one, until the event ends.
static void GiveBuff(const Participation& part) {
    const int buff = BuffId::OfEvent + part.info.id;
    if (!BuffStateManager::Instance()->GetDataByID(buff) ||
        FindWith(part.player.Get<Msg::BuffList>().buffList, &Msg::Buff::buffId, buff))
        return;
    StartBuff(part.player, buff, part.info.endTime - part.player.Now());
}

// Removes tasks that the tables no longer have after an update of the game. Mails the rewards of those that are done.
static void RemoveOldTasks(const Participation& part) {
    ItemPairs items;
    for (size_t place = part.info.Tasks.size(); place-- > 0;) {
        const auto task = part.info.Tasks[place];
        if (RowOfTask(*task)) continue;
        if (task->State == TaskState::Done) std::ranges::copy(RewardOfTask(part, task), std::back_inserter(items));
        part.info.Tasks.erase(part.info.Tasks.begin() + static_cast<ptrdiff_t>(place));
        part.standing.before.erase(part.standing.before.begin() + static_cast<ptrdiff_t>(place));
    }
    MailPairs(part.player, SystemMailId::LeftOver, {std::to_string(part.info.id)}, items);
}

// Opens the tasks of the day: seasons have new ones each week.
static void AdvanceEvent(const Participation& part) {
    RemoveOldTasks(part);
    const int64_t day = (part.player.Now() - part.info.startTime) / kDay + 1;
    if (std::exchange(part.standing.since, day) != day) {
        OpenTasks(part, day);
        GiveBuff(part);
    }
    AdvanceTasks(part);
}

static const ActivityKind tableTasks(ActivityType::RewardsActivity, {.progress = AdvanceEvent, .end = MailWhatWaits});

// Returns whether the event is about an enemy whom the player hasn't met yet, and who comes back just for this player.
// Events for all players are listed in any case.
static bool IsAboutStranger(Player& player, int activity) {
    static const auto rematches = [] {
        std::map<int, int> first;  // the first rematch of each such event
        for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict()) {
            const auto event = ActivityCenterManager::Instance()->GetDataByID(task->GetActId());
            if (const int rematch = RematchOf(*task); rematch > 0 && event && !event->GetIsLoopActivity())
                first.try_emplace(event->GetID(), rematch);
        }
        return first;
    }();
    const auto found = rematches.find(activity);
    return found != rematches.end() && found->second > player.Get<Msg::ExpeditionList>().curExpeditionId;
}

static const ActivityKind operatorTasks(ActivityType::OperatorTasks,
                                        {.progress = AdvanceEvent, .end = MailWhatWaits, .isUseless = IsAboutStranger});
static const ActivityKind orders(ActivityType::RepeatedTasks, {.progress = AdvanceOrders, .end = MailWhatWaits});
static const ActivityKind firstWeek(ActivityType::SevenDaysActivity,
                                    {.begin = BeginTasks, .progress = AdvanceFirstWeek, .end = EndFirstWeek});
static const ActivityKind dayRewards(ActivityType::BigRewardsActivity,
                                     {.begin = BeginTasks, .progress = CountDaysOfPlay, .end = MailWhatWaits});

static const Handler onGetActivityTaskReward([](Player& player, const Msg::GetActivityTaskReward& request) {
    const auto part = Participation::In(player, request.activityId);
    const auto task = FindDone(part.info.Tasks, request.id);
    task->State = TaskState::Taken;
    if (const auto row = RowOfTask(*task); row && row->GetBoxReward().size() > 1)
        part.info.boxCount += row->GetBoxReward()[1];
    Bag(player).Give(RewardOfTask(part, task));
    part.Tell();
});

static const Handler onGetActivityTaskBox([](Player& player, const Msg::GetActivityTaskBox& request) {
    const auto part = Participation::In(player, request.activityId);
    Require(player.Now() >= part.info.startTime + ServerConfigManager::Instance()->GetCommanderMissionDuration() * kDay,
            "ErrorCode_TooEarly");
    Require(part.info.boxCount > 0, "ErrorCode_AlreadyDone");
    const ItemPairs boxes = BoxesOfWeek(part);
    part.info.boxCount = 0;
    Bag(player).Give(boxes);
    part.Tell();
});

}  // namespace server

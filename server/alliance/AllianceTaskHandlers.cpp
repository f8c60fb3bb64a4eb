// What the members of an alliance reach together in a week.
#include "gds/LeagueTask.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "rules/ChatType.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/social/Chat.h"

namespace server {

namespace {

using Task = Ref<Ovren::GDS::LeagueTask>;

struct TaskWeek {  // of an alliance, or of a player
    int64_t week = 0;
    std::vector<int32_t> taken;   // tasks whose reward he has had, in whichever alliance
    std::vector<int32_t> missed;  // those that his alliance had fulfilled before he came
    BOUND_RECORD(TaskWeek)
};
BIND(TaskWeek, week, taken, missed)

constexpr int64_t kWeek = 7 * kDay, kFirstMonday = 4 * kDay;

std::vector<Task> AllTasks() {
    std::vector<Task> tasks;
    for (const auto& [id, task] : LeagueTaskManager::Instance()->GetAllDataDict())
        if (task->GetServerZoneID() == kMapSize) tasks.push_back(task);
    return tasks;
}

int GoalOf(const Ovren::GDS::LeagueTask& task) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(task.GetTaskType());
    return task.GetParameter().at(kind->GetParameterPosition() - 1);
}

// ---- What neighbours do for it: all of it, and a little more, by the end of the week

int ShareOfNeighbours(int goal, int64_t seconds) { return static_cast<int>(goal * 1.2 * seconds / kWeek); }

void AddWorkOfNeighbours(Msg::AllianceTaskList& state, int64_t from, int64_t to) {
    std::map<int, int> goals;  // the highest of each group
    for (const Task& task : AllTasks()) goals[task->GetGroupId()] = std::max(goals[task->GetGroupId()], GoalOf(*task));
    for (const auto& [group, goal] : goals)
        AddTo(state.progress, group, ShareOfNeighbours(goal, to) - ShareOfNeighbours(goal, from));
}

// ---- The state of an alliance

Msg::AllianceTaskList& StateOf(World& world, int64_t alliance) {
    auto& state = world.Get<Msg::AllianceTaskList>(alliance);
    auto& current = world.Get<TaskWeek>(alliance);
    const int64_t sinceMonday = (world.Now() - kFirstMonday) % kWeek, week = (world.Now() - kFirstMonday) / kWeek;
    if (current.week == week) return state;
    current.week = week;
    state = {};
    if (IsNeighbour(world, Alliance(world, alliance).Leader())) AddWorkOfNeighbours(state, 0, sinceMonday);
    return state;
}

bool IsReached(const Msg::AllianceTaskList& state, const Ovren::GDS::LeagueTask& task) {
    const int32_t* progress = state.progress.Find(task.GetGroupId());
    return progress && *progress >= GoalOf(task);
}

TaskWeek& OwnWeekOf(Player& player) {
    const int64_t alliance = player.Get<Membership>().alliance;
    const int64_t week = player.world.Get<TaskWeek>(alliance).week;
    auto& own = player.Get<TaskWeek>();
    if (own.week != week) own = {.week = week};
    return own;
}

// To a player's client, what he has missed counts as taken.
void Show(Player& player) {
    if (!player.IsOnline() || AllianceIdOf(player.world, player.uid) == 0) return;
    Msg::AllianceTaskList seen = StateOf(player.world, AllianceIdOf(player.world, player.uid));
    const TaskWeek& own = OwnWeekOf(player);
    seen.getIndex = own.taken;
    std::ranges::copy(own.missed, std::back_inserter(seen.getIndex));
    player.Push(seen);
}

void ShowAll(World& world, int64_t alliance) {
    for (const int64_t uid : Alliance(world, alliance).Read().members) {
        Player member(world, uid);
        Show(member);
    }
}

// Who was there when so many tasks were fulfilled.
std::vector<int64_t> MembersSince(World& world, int64_t alliance, int tasks) {
    std::vector<int64_t> members = Alliance(world, alliance).Read().members;
    std::erase_if(members, [&](int64_t uid) {
        Player member(world, uid);
        return !IsNeighbour(world, uid) && std::ssize(OwnWeekOf(member).missed) >= tasks;
    });
    return members;
}

// Chests for everybody, one for each stage that has been reached. Returns how many there were.
int SendChests(World& world, int64_t alliance, int64_t giver) {
    auto& state = StateOf(world, alliance);
    const auto tasks = AllTasks();
    const auto reached =
        std::count_if(tasks.begin(), tasks.end(), [&](const Task& task) { return IsReached(state, *task); });
    const auto& points = ServerConfigManager::Instance()->GetLeagueTaskBoxPoint();
    const auto& gifts = ServerConfigManager::Instance()->GetLeagueTaskGift();
    const int before = state.sendGiftIndex;
    while (state.sendGiftIndex < static_cast<int>(points.size()) && reached >= points[state.sendGiftIndex]) {
        const auto receivers = MembersSince(world, alliance, points[state.sendGiftIndex]);
        const int gift = gifts[state.sendGiftIndex++];
        Alliance(world, alliance).GiveTo(receivers, gift, giver);
        SayInAlliance(world, alliance, giver, {.MsgType = ChatContentType::AllianceGift, .MsgParamId = gift});
    }
    return state.sendGiftIndex - before;
}

constexpr int kNextWork = 600;  // seconds

const Timer alliesWork("AlliesWork", [](World& world, int64_t id) {
    if (!world.Has<AllianceRecord>(id)) return;
    const Alliance alliance(world, id);
    if (AnyNeighbour(world, alliance.Get().members) == 0) return;
    const int64_t sinceMonday = (world.Now() - kFirstMonday) % kWeek;
    AddWorkOfNeighbours(StateOf(world, id), std::max<int64_t>(0, sinceMonday - kNextWork), sinceMonday);
    if (const int64_t leader = alliance.Leader(); IsNeighbour(world, leader)) SendChests(world, id, leader);
    ShowAll(world, id);
    alliesWork.Start(world, id, world.Now() + kNextWork);
});

}  // namespace

void CountForAlliance(Player& player, TaskKindId::Id deed, int amount) {
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    if (alliance == 0) return;
    for (const Task& task : AllTasks()) {
        if (task->GetTaskType() != deed) continue;
        AddTo(StateOf(player.world, alliance).progress, task->GetGroupId(), amount);
        return ShowAll(player.world, alliance);
    }
}

static const OnJoining comesLate([](Player& player) {
    const auto& state = StateOf(player.world, player.Read<Membership>().alliance);
    auto& missed = OwnWeekOf(player).missed;
    missed.clear();
    for (const Task& task : AllTasks())
        if (IsReached(state, *task)) missed.push_back(task->GetId());
});

static const OnMember othersWorkToo([](Player& player) {
    alliesWork.StartOnce(player.world, player.Get<Membership>().alliance, player.Now() + kNextWork);
});

static const OnMember knowsTheTasks([](Player& player) { Show(player); });

// ---- Requests of clients

static const Handler onLoadAllianceTaskList(RouteName::LoadAllianceTaskList,
                                            [](Player& player, const Msg::LoadAllianceTaskList&) {
    Alliance::Of(player);
    Show(player);
});

static const Handler onGetAllianceTaskReward(RouteName::GetAllianceTaskReward,
                                             [](Player& player, const Msg::GetAllianceTaskReward& request) {
    const auto& state = StateOf(player.world, Alliance::Of(player).Id());
    TaskWeek& own = OwnWeekOf(player);
    for (const int id : request.rewardIds) {
        const auto task = LeagueTaskManager::Instance()->GetDataByID(id);
        Require(task && task->GetServerZoneID() == kMapSize && IsReached(state, *task), "ErrorCode_TooEarly");
        Require(std::ranges::count(own.taken, id) + std::ranges::count(own.missed, id) == 0, "ErrorCode_AlreadyDone");
        own.taken.push_back(id);
        Bag(player).Give(task->GetReward());
    }
    Show(player);
});

static const Handler onSendAllianceTaskGift(RouteName::SendAllianceTaskGift,
                                            [](Player& player, const Msg::SendAllianceTaskGift&) {
    const Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
    Require(SendChests(player.world, alliance.Id(), player.uid) > 0, "ErrorCode_TooEarly");
    ShowAll(player.world, alliance.Id());
});

}  // namespace server

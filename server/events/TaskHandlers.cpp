#include "gds/BuildingType.h"
#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "rules/BuildingRules.h"
#include "rules/DropType.h"
#include "rules/FightRules.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Troops.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/player/Power.h"

namespace server {

namespace {

enum List { kStory = 2 };

std::map<int, TaskKind::Measure>& Kinds() {
    static std::map<int, TaskKind::Measure> kinds;
    return kinds;
}

// How often the player has done one kind of action, with one subject such as an item.
struct Tally {
    int kind = 0, subject = 0;
    int64_t times = 0;
    BOUND_RECORD(Tally)
};
BIND(Tally, kind, subject, times)
struct Tallies {
    std::vector<Tally> list;
    BOUND_RECORD(Tallies)
};
BIND(Tallies, list)

// Returns whether the tally counts this action with this subject. Used items with the same name are one subject: a task
// to use packs of metal counts packs of any size.
bool IsAbout(const Tally& tally, int kind, int subject) {
    if (tally.kind != kind) return false;
    if (tally.subject == subject || kind != TaskKindId::UseItems) return tally.subject == subject;
    const auto items = ItemNewManager::Instance();
    const auto used = items->GetDataByID(tally.subject), wanted = items->GetDataByID(subject);
    return used && wanted && used->GetName() == wanted->GetName();
}

int NextOnWay(const Ovren::GDS::MainTask& row) { return row.GetNextTaskID().empty() ? 0 : row.GetNextTaskID()[0]; }

// Returns a new record for the task `id`. If the server doesn't know this kind of task, the record is for the next
// known task of the chain; at the end of the chain, returns nothing.
Ref<Msg::TaskInfo> Begin(int id) {
    for (auto row = MainTaskManager::Instance()->GetDataByID(id); row;
         row = MainTaskManager::Instance()->GetDataByID(NextOnWay(*row)))
        if (TaskKind::IsKnown(row->GetTaskTarget()))
            return MakeRef(Msg::TaskInfo{.TaskId = row->GetID(), .State = TaskState::Running});
    return nullptr;
}

}  // namespace

void RefreshTasks(Player& player) { OnProgress::Run(player); }

// ---- Kinds of tasks

TaskKind::TaskKind(int kind, Measure measure) { Kinds()[kind] = std::move(measure); }

bool TaskKind::IsKnown(int kind) { return Kinds().contains(kind); }

bool TaskKind::IsFor(Player& player, const TaskGoal& goal) {
    return IsKnown(goal.kind) && (goal.kind != TaskKindId::WinWithHero ||
                                  std::ranges::any_of(player.Get<Msg::HeroInfo>().heros, [&](const auto& hero) {
                                      return *FightRules::IsKept(goal, {hero->heroId}, /*hasTitan=*/false);
                                  }));
}

int64_t TaskKind::Reached(Player& player, const TaskGoal& goal) {
    const auto kind = Kinds().find(goal.kind);
    return kind == Kinds().end() ? 0 : kind->second(player, goal.parameters);
}

// Defines the progress of tasks of this kind: how often the player has done the action. If a task has two parameters,
// the first one names a subject, such as an item, and only actions with this subject count.
ActionCounter::ActionCounter(int kind) : kind_(kind) {
    const TaskKind counted(kind, [kind](Player& player, const std::vector<int32_t>& parameters) {
        int64_t times = 0;
        for (const Tally& tally : player.Get<Tallies>().list)
            if (IsAbout(tally, kind, parameters.size() > 1 ? parameters[0] : 0)) Add(times, tally.times);
        return times;
    });
}

void ActionCounter::Count(Player& player, int64_t times, int subject) const {
    auto& list = player.Get<Tallies>().list;
    auto tally =
        std::ranges::find_if(list, [&](const Tally& known) { return known.kind == kind_ && known.subject == subject; });
    if (tally == list.end()) tally = list.insert(tally, {.kind = kind_, .subject = subject});
    Add(tally->times, times);
    RefreshTasks(player);
}

static const TaskKind build(TaskKindId::Build, [](Player& player, const std::vector<int32_t>& parameters) {
    return City(player).Count(parameters.at(0));
});
static const TaskKind fillPlots(TaskKindId::FillPlots, [](Player& player, const std::vector<int32_t>&) {
    return std::ranges::count_if(player.Get<Msg::BuildingList>().buildings, [](const auto& building) {
        const auto type = BuildingTypeManager::Instance()->GetDataByID(BuildingRules::TypeOf(building->buildLevelId));
        return type && type->GetChangeType() > 0;  // the player chooses the plots of buildings that can change places
    });
});
static const TaskKind upgrade(TaskKindId::Upgrade, [](Player& player, const std::vector<int32_t>& parameters) {
    return City(player).HighestLevel(parameters.at(0));
});
static const TaskKind teachHeroes(TaskKindId::TeachHeroes, [](Player& player, const std::vector<int32_t>& parameters) {
    return static_cast<int>(std::ranges::count_if(player.Get<Msg::HeroInfo>().heros,
                                                  [&](const auto& hero) { return hero->level >= parameters.at(1); }));
});
static const TaskKind haveGoodHeroes(TaskKindId::HaveGoodHeroes, [](Player& player,
                                                                    const std::vector<int32_t>& parameters) {
    return static_cast<int>(std::ranges::count_if(player.Get<Msg::HeroInfo>().heros, [&](const auto& hero) {
        return HeroNewManager::Instance()->GetDataByID(hero->heroId)->GetQuality() >= parameters.at(0);
    }));
});
static const TaskKind raiseEffect(TaskKindId::RaiseEffect, [](Player& player, const std::vector<int32_t>& parameters) {
    return City(player).Effect(parameters.at(0));
});
static const TaskKind joinAlliance(TaskKindId::JoinAlliance, [](Player& player, const std::vector<int32_t>&) {
    return player.Get<Membership>().alliance > 0 ? 1 : 0;
});
// The power of wounded soldiers counts, too, so that healing them doesn't look like growth.
static const TaskKind becomeStrong(TaskKindId::GrowStrong, [](Player& player, const std::vector<int32_t>&) {
    const auto& parts = player.Get<Msg::PlayerTgS2C>();
    const auto& highest = player.Get<HighestPower>();
    return parts.SoldierPower + PowerOfWounded(player) + highest.ofBuildings + parts.TechPower + parts.HeroPower +
           highest.ofTitan;
});

static const OnMember joins(RefreshTasks);

// ---- Functions that all lists of tasks share

void ShowProgress(Msg::TaskInfo& task, const TaskGoal& goal, int64_t reached) {
    if (task.State != TaskState::Running) return;
    task.Value = static_cast<int>(std::clamp<int64_t>(reached, 0, goal.Amount()));
    if (task.Value == goal.Amount()) task.State = TaskState::Done;
}

Ref<Msg::TaskInfo> FindDone(const std::vector<Ref<Msg::TaskInfo>>& tasks, int id) {
    for (const auto& task : tasks)
        if (task->TaskId == id && task->State == TaskState::Done) return task;
    throw Refusal("ErrorCode_AlreadyDone");
}

void GiveRewards(Player& player, const std::vector<std::vector<int32_t>>& rewards) {
    for (const auto& reward : rewards) {
        if (reward.size() < 3) continue;
        if (reward[0] == ObjectTypeHero) Heroes(player).JoinOrAddShards(reward[1]);
        if (reward[0] == ObjectTypeItem) Bag(player).Give(reward[1], reward[2]);
        if (reward[0] == ObjectTypeResource) ItemEffect::Work(player, reward[1], reward[2]);
    }
}

// ---- The main chain of tasks, and the side chains that it opens

static const Mirror<Msg::MainTasks> tasks([](Player&, Msg::MainTasks& first) {
    for (const int id : ServerConfigManager::Instance()->GetInitTask())
        if (const auto task = Begin(id)) first.Tasks.push_back(task);
});

static const OnProgress goesOn([](Player& player) {
    for (const auto& task : player.Get<Msg::MainTasks>().Tasks)
        if (const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId))
            ShowProgress(*task, TaskGoal(*row), TaskKind::Reached(player, TaskGoal(*row)));
});

// Returns whether the player works on this task, or on one from which the chain leads to it. An update can have taken
// the player's task out of the chain, which then leads past it.
static bool IsAt(const std::vector<Ref<Msg::TaskInfo>>& tasks, const Ovren::GDS::MainTask& row) {
    return std::ranges::any_of(tasks, [&](const auto& task) {
        const auto present = MainTaskManager::Instance()->GetDataByID(task->TaskId);
        return task->TaskId == row.GetID() || (present && NextOnWay(*present) == row.GetID());
    });
}

// Returns whether one of the player's present tasks belongs to the chain that begins with the task `first`.
static bool IsOnWay(const std::vector<Ref<Msg::TaskInfo>>& tasks, int first) {
    for (auto row = MainTaskManager::Instance()->GetDataByID(first); row;
         row = MainTaskManager::Instance()->GetDataByID(NextOnWay(*row)))
        if (IsAt(tasks, *row)) return true;
    return false;
}

// Returns the side chains that the player has opened by completing tasks of the main chain. Each is named by the id of
// its first task.
static std::vector<int> OpenedWays(const std::vector<Ref<Msg::TaskInfo>>& tasks) {
    std::vector<int> ways;
    for (auto row = MainTaskManager::Instance()->GetDataByID(ServerConfigManager::Instance()->GetInitTask()[0]);
         row && !IsAt(tasks, *row); row = MainTaskManager::Instance()->GetDataByID(NextOnWay(*row)))
        std::ranges::copy(row->GetNextTaskID() | std::views::drop(1), std::back_inserter(ways));
    return ways;
}

// The side chains that the player has begun, each named by its first task. Some may be complete.
struct BegunWays {
    std::vector<int> ways;
    BOUND_RECORD(BegunWays)
};
BIND(BegunWays, ways)

// Creates the list of begun side chains for players who have none, because an earlier version of the server didn't
// store it. That version only had side chains whose first task has an id from kFirst to kLast, and began each as soon
// as it was open.
static const Beginning<BegunWays> begunUnnoted([](Player& player, BegunWays& first) {
    constexpr int kFirst = 2011, kLast = 2051;
    first.ways = OpenedWays(player.Get<Msg::MainTasks>().Tasks);
    std::erase_if(first.ways, [](int way) { return way < kFirst || way > kLast; });
});

// The last task of each chain that the player has completed.
struct EndedWays {
    std::vector<int> lastTasks;
    BOUND_RECORD(EndedWays)
};
BIND(EndedWays, lastTasks)

// Finds the completed chains of players who have no such list, because an earlier version of the server didn't store
// it. There the main chain ended with the task kLastOfTheMain, and each side chain with its fifth task.
static const Beginning<EndedWays> endedUnnoted([](Player& player, EndedWays& first) {
    constexpr int kLastOfTheMain = 1076, kStepsToTheLast = 4;
    const auto& tasks = player.Get<Msg::MainTasks>().Tasks;
    const auto& firstWays = ServerConfigManager::Instance()->GetInitTask();
    if (!IsOnWay(tasks, firstWays[0])) first.lastTasks.push_back(kLastOfTheMain);
    std::vector<int> side(firstWays.begin() + 1, firstWays.end());
    std::ranges::copy(player.Get<BegunWays>().ways, std::back_inserter(side));
    for (const int way : side)
        if (!IsOnWay(tasks, way)) first.lastTasks.push_back(way + kStepsToTheLast);
});

// If an update of the tables has added tasks to a chain that the player had completed, begins the first of them.
static void GoOnWithEndedWays(Player& player) {
    std::erase_if(player.Get<EndedWays>().lastTasks, [&](int last) {
        const auto row = MainTaskManager::Instance()->GetDataByID(last);
        const auto next = row ? Begin(NextOnWay(*row)) : nullptr;
        if (next) player.Get<Msg::MainTasks>().Tasks.push_back(next);
        return bool(next);
    });
}

// Begins all opened side chains that the player hasn't begun yet. After an update of the tables, this can be a chain
// that belongs to a task which the player completed long ago.
static void BeginWays(Player& player) {
    auto& tasks = player.Get<Msg::MainTasks>().Tasks;
    auto& begun = player.Get<BegunWays>().ways;
    for (const int way : OpenedWays(tasks)) {
        if (std::ranges::count(begun, way) > 0) continue;
        begun.push_back(way);
        if (const auto task = IsOnWay(tasks, way) ? nullptr : Begin(way)) tasks.push_back(task);
    }
}

static const OnEnter beginsWays([](Player& player) {
    GoOnWithEndedWays(player);
    BeginWays(player);
    RefreshTasks(player);
});

// Replaces a completed task by the next one of its chain.
static void GoOnAfter(Player& player, const Ref<Msg::TaskInfo>& task) {
    auto& tasks = player.Get<Msg::MainTasks>().Tasks;
    const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
    if (const auto next = Begin(NextOnWay(*row))) {
        *std::ranges::find(tasks, task) = next;
    } else {
        std::erase(tasks, task);
        player.Get<EndedWays>().lastTasks.push_back(task->TaskId);
    }
    BeginWays(player);
}

static const Handler onGetMainTaskReward([](Player& player, const Msg::GetMainTaskReward& request) {
    const bool isStory = request.TaskType == kStory;
    const auto task =
        FindDone(isStory ? player.Get<Msg::StoryTasks>().Tasks : player.Get<Msg::MainTasks>().Tasks, request.TaskId);
    GiveRewards(player, MainTaskManager::Instance()->GetDataByID(task->TaskId)->GetReward());
    if (isStory)
        task->State = TaskState::Taken;
    else
        GoOnAfter(player, task);
    RefreshTasks(player);
});

}  // namespace server

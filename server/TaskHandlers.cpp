#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "msg/task.h"
#include "server/Bag.h"
#include "server/City.h"
#include "server/Tasks.h"

namespace server {

namespace {

enum State { kRunning = 1, kDone = 2 };
constexpr int kItem = 5;  // among the kinds of rewards

std::map<int, TaskKind::Measure>& Kinds() {
    static std::map<int, TaskKind::Measure> kinds;
    return kinds;
}

int GoalOf(const Ovren::GDS::MainTask& task) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(task.GetTaskTarget());
    const auto place = static_cast<size_t>(kind ? kind->GetParameterPosition() - 1 : 0);
    const auto& parameters = task.GetTaskTargetParameter();
    return place < parameters.size() ? parameters[place] : 1;
}

// This task, or the next one on the way that can be done. Nothing at its end.
Ref<Msg::TaskInfo> Begin(int id) {
    for (auto row = MainTaskManager::Instance()->GetDataByID(id); row;
         row = MainTaskManager::Instance()->GetDataByID(row->GetNextTaskID().empty() ? 0 : row->GetNextTaskID()[0]))
        if (Kinds().contains(row->GetTaskTarget()))
            return MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = row->GetID(), .State = kRunning});
    return nullptr;
}

}  // namespace

TaskKind::TaskKind(int kind, Measure measure) { Kinds()[kind] = std::move(measure); }

void RefreshTasks(Player& player) {
    for (const auto& task : player.Get<Msg::MainTasks>().Tasks) {
        const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
        const auto kind = row ? Kinds().find(row->GetTaskTarget()) : Kinds().end();
        if (kind == Kinds().end()) continue;
        const int goal = GoalOf(*row);
        task->Value = std::min(goal, kind->second(player, row->GetTaskTargetParameter()));
        task->State = task->Value >= goal ? kDone : kRunning;
    }
}

static const TaskKind build(1101, [](Player& player, const std::vector<int32_t>& parameters) {
    return City(player).Count(parameters.at(0));
});
static const TaskKind upgrade(1102, [](Player& player, const std::vector<int32_t>& parameters) {
    return City(player).HighestLevel(parameters.at(0));
});

static const Mirror<Msg::MainTasks> tasks([](Player&, Msg::MainTasks& first) {
    for (const int id : ServerConfigManager::Instance()->GetInitTask())
        if (const auto task = Begin(id)) first.Tasks.push_back(task);
});

static const OnEnter comes(RefreshTasks);
static const OnBuilding builds(RefreshTasks);

static const Handler takeReward(RouteName::GetMainTaskReward,
                                [](Player& player, const Msg::GetMainTaskReward& request) {
                                    auto& tasks = player.Get<Msg::MainTasks>().Tasks;
                                    const auto task = std::find_if(tasks.begin(), tasks.end(), [&](const auto& one) {
                                        return one->TaskId == request.TaskId && one->State == kDone;
                                    });
                                    Require(task != tasks.end(), "ErrorCode_AlreadyDone");
                                    const auto row = MainTaskManager::Instance()->GetDataByID(request.TaskId);
                                    for (const auto& reward : row->GetReward())
                                        if (reward.size() > 2 && reward[0] == kItem)
                                            Bag(player).Give(reward[1], reward[2]);
                                    const auto next = Begin(row->GetNextTaskID().empty() ? 0 : row->GetNextTaskID()[0]);
                                    if (next)
                                        *task = next;
                                    else
                                        tasks.erase(task);
                                    RefreshTasks(player);
                                });

}  // namespace server

#pragma once
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/host/Handler.h"

namespace Msg {
struct TaskInfo;
}

namespace server {

// A kind of task whose progress can be read from the player's records, by its number in the table TaskTypeNew:
//     static const TaskKind train(TaskKindId::Train, [](Player& player, const std::vector<int32_t>& parameters) {
//         return …; });
// Tasks of unknown kinds are left out.
struct TaskKind {
    using Measure = std::function<int64_t(Player& player, const std::vector<int32_t>& parameters)>;
    TaskKind(int kind, Measure measure);

    static bool IsKnown(int kind);
    static int64_t Reached(Player& player, const TaskGoal& goal);  // returns the progress since the player's first day
};

// Counts actions that leave no trace in other records, for tasks that ask how often:
//     static const ActionCounter helping(TaskKindId::HelpAllies);
//     helping.Count(player);
class ActionCounter {
public:
    explicit ActionCounter(int kind);
    // `subject`: id of the item, building or the like that tasks name; 0 if they name none.
    void Count(Player& player, int64_t times = 1, int subject = 0) const;

private:
    int kind_;
};

// Call it after a change that may advance a task. SumPower calls it, too.
void RefreshTasks(Player& player);

// Adds score to the season's pass, from other sources than the pass's own tasks.
void AddPassScore(Player& player, int score);

// ---- Functions for code that keeps a list of tasks

// Called by RefreshTasks: static const OnProgress today([](Player& player) { … });
struct OnProgress : Moment<OnProgress> {
    using Moment::Moment;
};

// Updates the progress of a running task; a task that is done stays done.
void ShowProgress(Msg::TaskInfo& task, const TaskGoal& goal, int64_t reached);
Ref<Msg::TaskInfo> FindDone(const std::vector<Ref<Msg::TaskInfo>>& tasks, int id);  // refuses if the task isn't done
// Gives rewards that have the format of the task tables.
void GiveRewards(Player& player, const std::vector<std::vector<int32_t>>& rewards);

}  // namespace server

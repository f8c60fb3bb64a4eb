#pragma once
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/host/Handler.h"

namespace Msg {
struct TaskInfo;
}

namespace server {

// A kind of task whose progress can be read off the player's records, by its number in the table TaskTypeNew:
//     static const TaskKind train(TaskKindId::Train, [](Player& player, const std::vector<int32_t>& parameters) {
//     return …; });
// Tasks of a kind that nobody knows are left out.
struct TaskKind {
    using Measure = std::function<int64_t(Player& player, const std::vector<int32_t>& parameters)>;
    TaskKind(int kind, Measure measure);

    static bool IsKnown(int kind);
    static int64_t Reached(Player& player, const TaskGoal& goal);  // since he began to play
};

// What players do without leaving a trace anywhere else, for the tasks that ask how often:
//     static const ActionCounter helping(TaskKindId::HelpAllies);
//     helping.Count(player);
class ActionCounter {
public:
    explicit ActionCounter(int kind);
    void Count(Player& player, int64_t times = 1, int subject = 0) const;  // the subject as tasks name it

private:
    int kind_;
};

void RefreshTasks(Player& player);  // after something has changed that tasks may ask for; SumPower does it as well

void AddPassScore(Player& player, int score);  // for the season's pass, beside what its own tasks bring

// ---- For the lists of tasks

// Called by RefreshTasks: static const OnProgress today([](Player& player) { … });
struct OnProgress : Moment<OnProgress> {
    using Moment::Moment;
};

void ShowProgress(Msg::TaskInfo& task, const TaskGoal& goal, int64_t reached);       // what is done stays done
Ref<Msg::TaskInfo> FindDone(const std::vector<Ref<Msg::TaskInfo>>& tasks, int id);   // refuses when it is not
void GiveRewards(Player& player, const std::vector<std::vector<int32_t>>& rewards);  // as the tables of tasks list them

}  // namespace server

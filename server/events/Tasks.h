#pragma once
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/host/Handler.h"

namespace server {

// Defines how the server finds a player's progress with one kind of task. `kind` is its number in the table
// TaskTypeNew:
//     static const TaskKind train(TaskKindId::Train, [](Player& player, const std::vector<int32_t>& parameters) {
//         return …; });
// Players get no tasks of kinds for which there is no TaskKind.
struct TaskKind {
    using Measure = std::function<int64_t(Player& player, const std::vector<int32_t>& parameters)>;
    TaskKind(int kind, Measure measure);

    static bool IsKnown(int kind);
    // Returns whether the player can get this task: its kind is known, and if it demands a victory with a hero, that
    // hero has joined.
    static bool IsFor(Player& player, const TaskGoal& goal);
    // Returns how far the player has come with this goal since the beginning of the game. The time before the task
    // began counts, too.
    static int64_t Reached(Player& player, const TaskGoal& goal);
};

// Counts a player's actions for tasks such as "help allies 5 times". Use it for actions that change no record from
// which their number could be read:
//     static const ActionCounter helping(TaskKindId::HelpAllies);
//     helping.Count(player);
class ActionCounter {
public:
    explicit ActionCounter(int kind);
    // `subject`: the item, building or the like that a task can name; 0 if tasks of this kind name none.
    void Count(Player& player, int64_t times = 1, int subject = 0) const;

private:
    int kind_;
};

// Updates the player's progress with all tasks. Call it after a change that may advance one. It isn't needed after
// SumPower, which calls it.
void RefreshTasks(Player& player);

// Adds score to the player's season pass, and sends the pass to the player.
void AddPassScore(Player& player, int score);

// ---- Functions for code that keeps a list of tasks

// Registers a function that RefreshTasks calls, to update a task list or another value that follows the player's
// progress:
//     static const OnProgress today([](Player& player) { … });
using OnProgress = Moment<struct OnProgressList>;

// Updates the progress of a running task; a task that is done stays done.
void ShowProgress(Msg::TaskInfo& task, const TaskGoal& goal, int64_t reached);
// Returns the task from the list. Throws a Refusal if it isn't done, or if its reward has been taken.
Ref<Msg::TaskInfo> FindDone(const std::vector<Ref<Msg::TaskInfo>>& tasks, int id);
// Gives the player heroes and items, and opens packs of resources. `rewards` has the format of the task tables: a type,
// an id and a count each.
void GiveRewards(Player& player, const std::vector<std::vector<int32_t>>& rewards);

}  // namespace server

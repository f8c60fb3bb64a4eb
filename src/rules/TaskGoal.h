#pragma once

namespace Ovren::GDS {
class DailyTask;
class MainTask;
}  // namespace Ovren::GDS

// The goal of a task: a kind, which is an id in the table TaskTypeNew, and its parameters with the amount. Client and
// server read the tables in the same way.
struct TaskGoal {
    explicit TaskGoal(const Ovren::GDS::MainTask& task);
    explicit TaskGoal(const Ovren::GDS::DailyTask& task);
    TaskGoal(int kind, std::vector<int32_t> parameters) : kind(kind), parameters(std::move(parameters)) {}

    int Amount() const;  // 1 if the parameters contain no amount
    bool HasAmount() const { return PlaceOfAmount() < parameters.size(); }
    bool operator==(const TaskGoal&) const = default;

    const int kind;
    const std::vector<int32_t> parameters;

private:
    size_t PlaceOfAmount() const;
};

// The state of a player's task.
namespace TaskState {
enum : int32_t { Taken = -1, Running = 1, Done = 2 };  // Done: the reward can be collected; Taken: it has been
}

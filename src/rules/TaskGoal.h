#pragma once
#include <cstdint>
#include <vector>

namespace Ovren::GDS {
class DailyTask;
class MainTask;
}  // namespace Ovren::GDS

// What a task asks for: something of a kind, which is a row of TaskTypeNew, and so many of it. Game and server read the
// tables alike.
struct TaskGoal {
    explicit TaskGoal(const Ovren::GDS::MainTask& task);
    explicit TaskGoal(const Ovren::GDS::DailyTask& task);
    TaskGoal(int kind, std::vector<int32_t> parameters) : kind(kind), parameters(std::move(parameters)) {}

    int Amount() const;
    bool operator==(const TaskGoal&) const = default;

    const int kind;
    const std::vector<int32_t> parameters;

private:
    size_t PlaceOfAmount() const;
};

// How the player stands with a task.
namespace TaskState {
enum : int32_t { Taken = -1, Running = 1, Done = 2 };  // done: its reward waits
}

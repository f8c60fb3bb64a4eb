#pragma once
#include <set>

// The weeks of an alliance's tasks and donations, numbered from 1970. Each begins on Monday at 0:00 UTC.
namespace AllianceWeek {

inline constexpr int64_t kSeconds = 7 * 24 * 3600, kFirstMonday = 4 * 24 * 3600;
constexpr int64_t At(int64_t time) { return (time - kFirstMonday) / kSeconds; }
constexpr int64_t StartOf(int64_t week) { return kFirstMonday + week * kSeconds; }

// Key in Msg::AllianceTaskList::progress for what the player has done for the goal of the week. The groups of tasks,
// whose progress stands there, too, have higher numbers.
inline constexpr int kOwnPart = 0;

// Returns which group of `tasks`, rows of the table LeagueTask, is the alliance's goal in this week: the groups take
// turns.
template <class Tasks>
int GoalOf(int64_t week, const Tasks& tasks) {
    std::set<int> groups;
    for (const auto& task : tasks) groups.insert(task->GetGroupId());
    return groups.empty() ? 0 : *std::next(groups.begin(), week % std::ssize(groups));
}

}  // namespace AllianceWeek

#pragma once
#include "server/Handler.h"

namespace server {

// A kind of task whose progress can be read off the player's records, by its number in the table TaskTypeNew:
//     static const TaskKind train(1802, [](Player& player, const std::vector<int32_t>& parameters) { return …; });
// Tasks of a kind that nobody knows are left out.
struct TaskKind {
    using Measure = std::function<int(Player& player, const std::vector<int32_t>& parameters)>;
    TaskKind(int kind, Measure measure);
};

void RefreshTasks(Player& player);  // after something has changed that tasks may ask for

}  // namespace server

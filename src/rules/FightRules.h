#pragma once
#include "rules/TaskGoal.h"

// Rules that tasks set for battles of the campaign, for example to win without the titan. Client and server share them.
namespace FightRules {

// Returns whether victories in this mission count. Earlier chapters have become too easy, so only the last ones do, and
// rematches. `current`: the mission that the player has reached.
bool IsRecent(int mission, int current);

// Returns whether the team keeps the task's rule. `heroes` are the ids of the team. Only the battle can show whether
// the team wins all stars, so for that rule any team will do. Returns nothing if the task sets no rule.
std::optional<bool> IsKept(const TaskGoal& task, const std::vector<int32_t>& heroes, bool hasTitan);

// Returns whether a team of this power is strong enough for a mission that advises `advised`: with 5 % less, plain taps
// still win.
constexpr bool IsStrongEnough(int64_t power, int64_t advised) { return power * 100 >= advised * 95; }

// Returns the power that a team's combo adds to it in missions, where some combos raise the heroes' attributes.
int PowerOfCombo(const std::vector<int32_t>& heroes);

}  // namespace FightRules

#pragma once
#include "rules/TaskGoal.h"

namespace Ovren::GDS {
class ExpeditionMission;
}  // namespace Ovren::GDS

// Rules that tasks set for battles of the campaign, for example to win without the titan. Client and server share them.
namespace FightRules {

// Returns whether victories in this mission count. Earlier chapters have become too easy, so only the last ones do, and
// rematches. `current`: the mission that the player has reached.
bool IsRecent(int mission, int current);

// Returns whether the team keeps the task's rule. `heroes` are the ids of the team. Only the battle can show whether
// the team wins all stars, so for that rule any team will do. Returns nothing if the task sets no rule.
std::optional<bool> IsKept(const TaskGoal& task, const std::vector<int32_t>& heroes, bool hasTitan);

// Returns whether a team of this power is strong enough for the mission: with 5 % less than advised, plain taps still
// win, unless the enemy is stronger against such a team.
bool IsStrongEnough(int64_t power, const Ovren::GDS::ExpeditionMission& mission);

// Returns the power that a team's combo adds to it in missions, where some combos raise the heroes' attributes.
int PowerOfCombo(const std::vector<int32_t>& heroes);

// A hero who is of special use in a mission strengthens the whole team there: by so many points of each attribute, or
// this power for each member.
constexpr int kAttributesByGuest = 8;
int PowerByGuest();

}  // namespace FightRules

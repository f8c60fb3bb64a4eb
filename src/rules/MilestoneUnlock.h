#pragma once

// The kinds of goals of a milestone.
namespace MilestoneGoal {
enum : int32_t { Ships = 101, Hunt = 102, StrongAlliances = 103, AlliancePower = 241, AllianceColossi = 242 };
}

// The kinds of things that a finished milestone unlocks.
namespace MilestoneUnlock {
enum : int32_t { Nothing = 0, ShipLevel = 1, Number = 2, Boss = 3, Function = 4 };
}

// Returns the first value, or 0 for an empty list. The table of milestones has lists of goals, counts and unlocked
// things, but only their first entries count.
inline int FirstOf(const std::vector<int32_t>& values) { return values.empty() ? 0 : values[0]; }

// Returns the highest level that main ships can reach for now, and the next milestone that raises this limit. `isOver`
// returns whether a milestone is finished.
Msg::ShipLvLimitInfo ShipLimitByMilestones(const std::function<bool(int milestone)>& isOver);

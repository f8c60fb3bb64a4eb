#pragma once
#include <functional>

#include "msg/common.h"

// What a milestone asks for.
namespace MilestoneGoal {
enum : int32_t { Ships = 101, Hunt = 102, StrongAlliances = 103, AlliancePower = 241, AllianceColossi = 242 };
}

// What its end opens.
namespace MilestoneUnlock {
enum : int32_t { Nothing = 0, ShipLevel = 1, Number = 2, Boss = 3, Function = 4 };
}

// Goals, counts and what opens are lists in the table, of which the first entry counts.
inline int FirstOf(const std::vector<int32_t>& values) { return values.empty() ? 0 : values[0]; }

// How far main ships may grow, and which milestone lifts that next.
Msg::ShipLvLimitInfo ShipLimitByMilestones(const std::function<bool(int milestone)>& isOver);

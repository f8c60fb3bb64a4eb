#pragma once

// Rules for calling heroes. Client and server share them.
namespace RecruitRules {

// The drops of calls grow with the main ship, because more heroes answer. Returns the group in the table Drop that
// replaces this one, a group of the configuration, at this level of the ship.
inline constexpr int kLevels = 100;
constexpr int DropsAt(int group, int shipLevel) { return group * kLevels + std::max(1, shipLevel); }
// Returns the level of the main ship from which calls can bring the hero; 0 if they never do.
int FirstLevelOf(int heroId);

}  // namespace RecruitRules

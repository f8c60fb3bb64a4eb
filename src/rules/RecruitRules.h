#pragma once

// Rules for calling heroes. Client and server share them.
namespace RecruitRules {

inline constexpr int kLevels = 100;  // ids that each pool has for its groups in the table Drop
// Returns the id of the group in the table Drop with the results of a pool's calls at this level of the main ship. As
// the ship grows, more heroes answer. `group` is the pool's number in the configuration.
constexpr int DropsAt(int group, int shipLevel) { return group * kLevels + std::max(1, shipLevel); }
// Returns the level of the main ship from which calls can bring the hero; 0 if they never do.
int FirstLevelOf(int heroId);

}  // namespace RecruitRules

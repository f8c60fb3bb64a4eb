#pragma once

namespace Msg {
struct Hero;
}
namespace Ovren::GDS {
class Drop;
}  // namespace Ovren::GDS

// Rules for calling heroes. Client and server share them.
namespace RecruitRules {

inline constexpr int kLevels = 100;  // ids that each pool has for its groups in the table Drop
// Returns the id of the group in the table Drop with the results of a pool's calls at this level of the main ship. As
// the ship grows, more heroes answer. `group` is the pool's number in the configuration.
constexpr int DropsAt(int group, int shipLevel) { return group * kLevels + std::max(1, shipLevel); }
// Returns the level of the main ship from which calls can bring the hero; 0 if they never do.
int FirstLevelOf(int heroId);
// Returns the parts of equipment of which the player has enough for the next pieces of the best three heroes.
// `countOf` returns how many of an item the player has.
std::vector<int> PartsInPlenty(const std::vector<Ref<Msg::Hero>>& heroes,
                               const std::function<int64_t(int item)>& countOf);
// Returns the chances of a row's results, from 0 to 1, in the row's order. Heroes who have all stars no longer answer
// calls, and their shards don't come either. If the row has nothing else, its chances stay as they are. Parts in plenty
// leave their chances to the row's other parts. `complete`: ids of the player's heroes who have all stars.
std::vector<double> ChancesOf(const Ovren::GDS::Drop& drop, const std::vector<int>& complete,
                              const std::vector<int>& partsInPlenty = {});
// Returns whether the row can still bring a hero: one who isn't in `complete`.
bool BringsHeroes(const Ovren::GDS::Drop& drop, const std::vector<int>& complete);

}  // namespace RecruitRules

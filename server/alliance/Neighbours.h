#pragma once
#include <random>

#include "server/host/World.h"

namespace server {

// Neighbours are players whom the server plays, so that a new world is not empty. The first call creates them. The
// first call on each later day lets them grow stronger.
void SettleNeighbours(World& world);
bool IsNeighbour(World& world, int64_t uid);
// Returns a random neighbour among these players, or 0 if there is none.
int64_t AnyNeighbour(World& world, const std::vector<int64_t>& among);
// Returns when the player last entered the game. For a neighbour, which plays some hours a day, returns when it last
// played: during these hours the present time.
int64_t LastSeen(World& world, int64_t uid);
// Returns whether no player has been in the game for three days. Neighbours then rest, so that the world need not catch
// up on months of their life when a player comes back.
bool IsDeserted(World& world);

}  // namespace server

#pragma once
#include <random>

#include "server/host/World.h"

namespace server {

// Neighbours are players whom the server plays, so that a new world is not empty. The first call creates them. After
// that they grow with the first call of each day.
void SettleNeighbours(World& world);
bool IsNeighbour(World& world, int64_t uid);
// Returns a random neighbour among these players, or 0.
int64_t AnyNeighbour(World& world, const std::vector<int64_t>& among);
// Returns the time of the last login. A neighbour plays some hours a day; during these it returns the present time.
int64_t LastSeen(World& world, int64_t uid);
// Returns whether no player has been in the game for three days. Neighbours then rest, so that the world need not catch
// up on months of their life when a player comes back.
bool IsDeserted(World& world);

}  // namespace server

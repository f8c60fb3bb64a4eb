#pragma once
#include <random>

#include "server/host/World.h"

namespace server {

// Players whom nobody plays, so that a new world is not empty. They settle when somebody first looks around,
// and are stronger with each day on which somebody does.
void SettleNeighbours(World& world);
bool IsNeighbour(World& world, int64_t uid);
int64_t AnyNeighbour(World& world, const std::vector<int64_t>& among);  // 0: there is none
int64_t LastSeen(World& world, int64_t uid);                            // when he last played, or would have
// Nobody has played for days. What neighbours do by themselves then rests, so that the world need not catch up on
// months of it when somebody comes back.
bool IsDeserted(World& world);

}  // namespace server

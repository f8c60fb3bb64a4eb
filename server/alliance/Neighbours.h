#pragma once
#include <random>

#include "server/host/World.h"

namespace server {

// Players whom nobody plays, so that a new world is not empty. They settle when somebody first looks around.
void SettleNeighbours(World& world);
bool IsNeighbour(World& world, int64_t uid);
int64_t AnyNeighbour(World& world, const std::vector<int64_t>& among);  // 0: there is none
int64_t LastSeen(World& world, int64_t uid);                            // when he last played, or would have

}  // namespace server

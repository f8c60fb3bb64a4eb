#pragma once
#include "server/host/World.h"

namespace server {

// Returns whether a bot has reminded this alliance of the daily hunt within the last ten minutes, so that a short line
// such as "Coming!" or "Where?" may answer it.
bool HasCalledToHunt(World& world, int64_t alliance);

}  // namespace server

#pragma once
#include "server/host/World.h"

namespace server {

// From now on the neighbours send no marches by themselves, for those who want the map to themselves.
void QuietenNeighbours(World& world);

}  // namespace server

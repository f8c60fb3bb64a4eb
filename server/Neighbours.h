#pragma once
#include "server/World.h"

namespace server {

// Players whom nobody plays, so that a new world is not empty. They settle when somebody first looks around.
void SettleNeighbours(World& world);

}  // namespace server

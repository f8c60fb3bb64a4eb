#pragma once
#include "server/world/marches/March.h"

namespace server {

std::vector<const March*> GuardsOf(World& world, const MapNode& node);  // including guards on their way
bool HasRoomFor(World& world, const MapNode& node, const std::vector<const March*>& guards);

}  // namespace server

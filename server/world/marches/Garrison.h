#pragma once
#include "server/world/marches/March.h"

namespace server {

// Returns the marches that guard the node, including those on their way to it.
std::vector<const March*> GuardsOf(World& world, const MapNode& node);
bool HasRoomFor(World& world, const MapNode& node, const std::vector<const March*>& guards);

}  // namespace server

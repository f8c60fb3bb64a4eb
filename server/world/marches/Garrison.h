#pragma once
#include "server/world/marches/March.h"

namespace server {

std::vector<const March*> GuardsOf(World& world, const MapNode& node);  // those on their way have their places too
bool HasRoomFor(World& world, const MapNode& node, const std::vector<const March*>& guards);

}  // namespace server

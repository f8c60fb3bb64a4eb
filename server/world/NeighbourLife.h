#pragma once
#include "msg/world.h"
#include "server/world/map/Atlas.h"

namespace server {

// From now on the neighbours send no marches by themselves, for those who want the map to themselves.
void QuietenNeighbours(World& world);

// A neighbour of the player's alliance calls a rally against a boss nearby. Returns its march, or 0 when none can.
int64_t LetNeighbourRally(Player& player);

// He marches there with all his soldiers. False when he is no neighbour, is away already, or may not.
bool SendNeighbourToWar(World& world, int64_t uid, Msg::MarchType type, MapTile to);

}  // namespace server

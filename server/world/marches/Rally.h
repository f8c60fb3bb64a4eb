#pragma once
#include "server/world/map/NodeKind.h"
#include "server/world/marches/March.h"

// A rally is its leader's march. It waits in the leader's city for the marches of allies, and then takes them along.
namespace server {

bool IsRallyUnderWay(const March& march);  // whether the rally gathers, marches or fights
// Returns the members' marches, including those that are still on their way to the rally.
std::vector<const March*> MembersOf(World& world, const March& rally);
std::vector<const March*> WithMembers(World& world, const March& march);  // the march itself first
// Returns the room for troops in the rally, including the leader's.
NodeKind::Garrison RoomInRally(World& world, const March& rally);

}  // namespace server

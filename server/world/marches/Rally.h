#pragma once
#include "server/world/map/NodeKind.h"
#include "server/world/marches/March.h"

// A rally is its leader's march. It waits in the leader's city for the marches of allies, and then takes them along.
namespace server {

bool IsRallyUnderWay(const March& march);  // returns whether the march is a rally that gathers, marches or fights
// Returns the members' marches, including those that are still on their way to the rally.
std::vector<const March*> MembersOf(World& world, const March& rally);
// Returns the march itself, and then the marches of its members if it is a rally.
std::vector<const March*> WithMembers(World& world, const March& march);
// Returns the largest numbers of marches and soldiers in the rally, including the leader's.
NodeKind::Garrison RoomInRally(World& world, const March& rally);

}  // namespace server

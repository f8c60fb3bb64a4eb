#pragma once
#include "server/world/map/NodeKind.h"
#include "server/world/marches/March.h"

// A rally is its leader's march. It waits in the leader's city for the marches of allies, and then takes them along.
namespace server {

bool IsRallyUnderWay(const March& march);                                 // it gathers, marches or fights
std::vector<const March*> MembersOf(World& world, const March& rally);    // also those still on their way to it
std::vector<const March*> WithMembers(World& world, const March& march);  // the march itself first
NodeKind::Garrison RoomInRally(World& world, const March& rally);         // with the leader

}  // namespace server

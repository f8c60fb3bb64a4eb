#pragma once
#include "server/host/World.h"

namespace server {

// Returns a line of a ranking, still without its place and value. For a player it names the player's alliance, for an
// alliance its leader.
Ref<Msg::RankInfo> DescribeRanked(World& world, bool isAlliance, int64_t id);

}  // namespace server

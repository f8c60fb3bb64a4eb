#pragma once
#include "msg/rank.h"
#include "server/host/World.h"

namespace server {

// Returns the line of a ranking, without place and value: a player with the alliance, or an alliance with its leader.
Ref<Msg::RankInfo> DescribeRanked(World& world, bool isAlliance, int64_t id);

}  // namespace server

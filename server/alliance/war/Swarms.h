#pragma once
#include "server/events/activities/Activities.h"

// The event in which group bosses stand on the map. Bosses of level 1 are the normal ones, the others bring more
// points.
namespace server {

struct SwarmSeason {
    const Ovren::GDS::ActivityCenter& row;
    ActivityRun run;

    static std::optional<SwarmSeason> Now(Player& player);  // returns nothing while the event isn't running
    static int PointsFor(int level);
};

}  // namespace server

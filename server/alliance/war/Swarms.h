#pragma once
#include "server/events/activities/Activities.h"

// The event with group bosses on the map. Bosses of level 1 are the normal ones, the others bring more points.
namespace server {

struct SwarmSeason {
    const Ovren::GDS::ActivityCenter& row;
    ActivityRun run;

    static std::optional<SwarmSeason> Now(Player& player);  // returns the event that is running, or nothing
    static int PointsFor(int level);
};

}  // namespace server

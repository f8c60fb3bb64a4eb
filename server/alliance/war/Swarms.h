#pragma once
#include "server/events/activities/Activities.h"

// An event in which group bosses appear on the map, and alliances compete by killing them. Bosses above level 1 bring
// more points.
namespace server {

struct SwarmSeason {
    const Ovren::GDS::ActivityCenter& row;
    ActivityRun run;

    static std::optional<SwarmSeason> Now(Player& player);  // returns the event that is running, or nothing
    static int PointsFor(int level);
};

}  // namespace server

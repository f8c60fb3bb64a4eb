#pragma once
#include "server/events/activities/Activities.h"

// An event in which group bosses, which only rallies can attack, appear on the map. Alliances compete by killing them.
// Bosses above level 1 bring more points.
namespace server {

struct SwarmSeason {
    const Ovren::GDS::ActivityCenter& row;
    ActivityRun run;

    static std::optional<SwarmSeason> Now(Player& player);  // returns the event that is running, or nothing
    static int PointsFor(int level);
};

}  // namespace server

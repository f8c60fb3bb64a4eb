#pragma once

// A preset for marches: one hero with soldiers of one kind, in a lander.
struct TeamData {
    int heroId = 0, landerId = 0;
    int status = 0;  // state of the preset; 0 if it is idle
    int teamId = 0;
    int troopCount = 0, troopId = 0;

    int CompareTo(const TeamData& other) const { return (status > other.status) - (status < other.status); }
};

#pragma once
#include <cstdint>

// The kinds of goals of tasks, by the rows of TaskTypeNew. Some comments name what the first parameter limits the goal
// to.
namespace TaskKindId {
enum Id : int32_t {
    Gather = 1001,   // a resource
    Build = 1101,    // a type of buildings
    Upgrade = 1102,  // a type of buildings
    OpenLand = 1103,
    ResearchAny = 1201,
    Research = 1202,  // a technology
    TeachHeroes = 1301,
    Recruit = 1302,
    HoldOffices = 1303,
    Explore = 1304,
    HaveGoodHeroes = 1305,  // a quality
    FindTitanGear = 1306,   // a quality, and a part
    Heal = 1401,
    BeatMonsters = 1491,  // a level
    BeatBosses = 1492,    // a level
    WinMission = 1501,    // a mission
    WinAnyMissions = 1502,
    JoinAlliance = 1601,
    HelpAllies = 1602,
    Donate = 1603,
    Collect = 1701,  // a resource
    Train = 1802,    // a kind of troops
    TrainAny = 1803,
    Muster = 1804,  // a kind of troops
    LogIn = 1902,
    FindInMines = 2002,
    GrowStrong = 2101,
    RaiseEffect = 2102,  // an effect
    Shop = 2201,
    SpeedUp = 2402,
    UseItems = 2403,  // an item
};
}

#pragma once

// The kinds of goals of tasks, as ids in the table TaskTypeNew. Some have parameters that limit the goal, for example
// to one resource.
namespace TaskKindId {
enum Id : int32_t {
    Gather = 1001,   // parameter: a resource
    Build = 1101,    // parameter: a type of buildings
    Upgrade = 1102,  // parameter: a type of buildings
    OpenLand = 1103,
    FillPlots = 1104,  // with buildings of the player's choice
    ResearchAny = 1201,
    Research = 1202,  // parameter: a technology
    TeachHeroes = 1301,
    Recruit = 1302,
    HoldOffices = 1303,
    Explore = 1304,
    HaveGoodHeroes = 1305,  // parameter: the lowest quality that counts
    FindTitanGear = 1306,   // parameters: the lowest quality, and the part of the titan's equipment
    UseNotes = 1307,        // battle notes that bring heroes experience
    Heal = 1401,
    BeatMonsters = 1491,     // parameter: the lowest level that counts
    BeatBosses = 1492,       // parameter: the lowest level that counts
    BeatWithOneType = 1493,  // parameter: the only type of troops in the army
    Scout = 1494,
    FightInRally = 1495,  // with at least one ally
    WinMission = 1501,    // parameter: a mission
    WinAnyMissions = 1502,
    WinAgain = 1503,  // parameter: a mission. Counts victories after the first for WinMission; no task names this kind.
    // The next five count only battles that the player has fought, in one of the last chapters.
    WinWithHero = 1511,  // parameter: the item with the hero's shards
    WinWithoutTitan = 1512,
    WinInPairs = 1513,  // the team has at most two heroes
    WinAllStars = 1514,
    WinAsCombo = 1515,
    JoinAlliance = 1601,
    HelpAllies = 1602,
    Donate = 1603,
    SendGoods = 1604,  // counts the resources that reach allies
    HelpWithSupplies = 1605,
    Reinforce = 1606,
    Collect = 1701,     // parameter: a resource
    MeetPeople = 1702,  // random events in the city
    Train = 1802,       // parameter: a kind of troops
    TrainAny = 1803,
    Muster = 1804,  // parameter: a kind of troops
    LogIn = 1902,
    ChooseName = 1903,
    FindInMines = 2002,
    GrowStrong = 2101,
    RaiseEffect = 2102,  // parameter: an effect
    Shop = 2201,
    ShopWithHonour = 2202,  // in the alliance's shop
    SpeedUp = 2402,
    UseItems = 2403,  // parameter: an item
};
}

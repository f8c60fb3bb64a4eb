#pragma once

// The buttons of the ring around a building. Each value is an id in the table BuildingStatus.
namespace BlockButtonId {
enum Id : int32_t {
    Details = 1001,
    Upgrade = 1002,
    SpeedUp = 1003,
    FinishNow = 1004,
    Output = 1011,
    Buffs = 1012,
    Defence = 1021,
    Garrison = 1022,
    Research = 1041,
    Radar = 1051,
    OutputOfMine = 1081,
    FirstTitanGear = 1091,
    SecondTitanGear = 1092,
    Allies = 1101,
    War = 1102,
    Heal = 1111,
    Train = 1121,
    OutputOfAll = 1201,
    Events = 1251,
    SignIn = 1252,
    MonthCard = 1253,
    Notices = 1254,
    Recruit = 1261,
    Offices = 1262,
    FirstExpeditions = 1263,
    SecondExpeditions = 1264,
    ThirdExpeditions = 1265,
    Troops = 1266,
    Welfare = 1267,
    Looks = 1268,
    Titan = 1269,
    TitanGear = 1270,
    Open = 1303,  // unlocks a locked building
    ShipGrowth = 1304,
    Milestones = 1305,
};
}

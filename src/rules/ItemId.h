#pragma once

// Items that the code uses, as ids in the table ItemNew. K stands for thousands; M, H and D are minutes, hours and
// days.
namespace ItemId {
enum Id : int32_t {
    // The items from Energy to PlayerExp appear only in rewards. They raise the player's resources or other values, and
    // are never stored in the bag.
    Energy = 5001010,
    Metal = 5001020,
    Adamantium = 5001030,
    Psychic = 5001040,
    Diamonds = 5001050,
    VipPoints = 5001060,
    Honour = 5001070,
    Stamina = 5001090,
    PlayerExp = 5001400,

    Energy1K = 5002101,
    Energy10K = 5002103,
    Metal1K = 5002201,
    Metal5K = 5002202,
    Metal100K = 5002205,
    Adamantium1K = 5002301,
    Psychic1K = 5002401,

    SpeedUpMarch25 = 5003001,  // shortens a march by 25 percent of the remaining time
    SpeedUpMarch50 = 5003002,
    RecallMarch = 5003003,
    DisbandRally = 5003004,
    Shield8H = 5003010,
    Shield3D = 5003012,
    Jammer = 5003015,
    Gathering8H = 5003017,
    EnergyUp = 5003021,
    MoveCity = 5003026,
    MoveRandomly = 5003027,
    MoveToAlliance = 5003028,
    MoveBeginner = 5003030,  // moves the city; for main ships below NoviceWarpjumpLevel of ServerConfig
    RepairRampart = 5003031,
    Extinguisher = 5003032,
    RepairAllianceBuilding = 5003033,
    Beacon = 5003034,
    NewName = 5003040,
    Stamina10 = 5003041,
    Stamina50 = 5003042,
    VipPoints500 = 5003051,
    VipPoints2K = 5003052,
    SecondBuilder = 5003055,
    PlayerExp100 = 5003060,
    ShipPart = 5003070,

    SpeedUp5M = 5004002,
    SpeedUp1H = 5004004,
    SpeedUp8H = 5004006,
    SpeedUpBuilding1M = 5004101,
    SpeedUpTraining1M = 5004301,
    SpeedUpHealing1H = 5004404,

    MissionBox = 5005001,
    Supplies = 5005002,
    HeroesBox = 5005006,
    LordsBox = 5005008,

    Ticket = 5006001,
    GoldenTicket = 5006002,
    HeroExp100 = 5006011,
    HeroExp500 = 5006012,
    HeroExp2K = 5006013,
    HeroExp10K = 5006014,
    TitanExp100 = 5006021,
    TitanCore = 5006025,
    TitanScrap = 5006026,
    Amber = 5006027,
    ShardOfQuality3 = 5006033,
    ShardOfQuality5 = 5006035,
    EmberSkin = 5009002,   // a skin for the titan
    CometTrail = 5009101,  // a trail behind marches

    FirstEquipment = 6300000,  // add a hero equipment's id in HeroColourItem to get the id of its item
};
}

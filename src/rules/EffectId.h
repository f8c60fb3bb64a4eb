#pragma once

// Values that buildings, technologies, heroes, buffs and VIP levels change, as ids in the table Effect. Shares are
// given in ten-thousandths.
namespace EffectId {
enum Id : int32_t {
    EnergyBaseVal = 1101,  // hourly output of one energy mine; the next three are for the mines of the other resources
    MetalBaseVal = 1102,
    AdamantiumBaseVal = 1103,
    PsychicBaseVal = 1104,
    ResourceCapacity = 1110,
    EnergyLimit = 1121,  // energy that a warehouse protects; the next three are for the other resources
    MetalLimit = 1122,
    AdamantiumLimit = 1123,
    PsychicLimit = 1124,
    DepotAddition = 1125,
    AllProduction = 1130,  // bonus on the output of all mines; added to the bonus for each resource
    EnergyEffect = 1131,
    MetalEffect = 1132,
    AdamantiumEffect = 1133,
    PsychicEffect = 1134,
    AllCollect = 1140,  // bonus on the speed of all gathering, also of diamonds; added to the bonus for each resource
    EnergyCollect = 1141,
    MetalCollect = 1142,
    AdamantiumCollect = 1143,
    PsychicCollect = 1144,
    ConsumeEnergy = 1146,
    EnergyCollectBaseVal = 1181,
    MetalCollectBaseVal = 1182,
    TrainSpeedOfBarracks = 1191,  // training speed in one kind of barracks: add its BuildType to this id
    TrainLimitOfBarracks = 1196,
    TrainTroopAddition = 1201,
    TrainTroopLimit = 1202,
    TreatmentAddition = 1401,
    InjuredLimitAddition = 1402,
    MarchSoldierScore = 1501,
    RallySoldierScore = 1502,
    DefenceSoldierScore = 1503,
    MaxRallyPlayerCount = 1505,
    CityWallAddition = 1601,
    CityWallRecoverAddition = 1602,
    AllianceHelpNumAddition = 1801,
    AlliaceHelpTimeAddition = 1802,
    CarryAddition = 2001,
    MaxTransportResournce = 2002,
    MarchTimeAddition = 2401,
    YuanTimeAddition = 2402,
    BattleTimeAddition = 2501,
    MarchSoldierScoreAdd = 2601,
    MarchQueue = 3001,
    BuildTimeAddition = 3101,
    // Shortens research. An active skill with this effect shortens only the current research, at the moment of its use.
    CutTechTime = 3201,
    BattleProtect = 3611,
    ScoutProtect = 3612,
    StaminaOfSkill = 4106,
    BuildFreeSpeedUpAddition = 4301,
    HeroExploreTaskNumEffect = 4502,
    HeroExploreTimeEffect = 4503,
    HiddenStores = 4603,
    Interference = 4604,
    Homecoming = 4605,  // recalls all marches
    Volunteers = 4606,
    Harvest = 4607,
    Emergency = 4608,         // number of wounded soldiers that a skill heals immediately
    StaminaPurchases = 4801,  // maximum per day of purchases of stamina for missions
    LimitBuyCount = 4802,     // maximum per day of additional attempts at one mission that can be bought
    BeaconLimit = 5001,       // additional beacons that the player's alliance can have
    TransportAddition = 5005,
    AttackOfKind = 6600,  // attack of one kind of troops: add the kind (1 to 5) to this id; the next two work alike
    DefenceOfKind = 6700,
    HealthOfKind = 6800,
    AttackOfAll = 7201,
    DefenceOfAll = 7202,
    HealthOfAll = 7203,
    DamageToKind = 7300,  // damage to one kind of troops: add the kind (1 to 5) to this id
    // Bonus on the attack of all troops, in points instead of a share; the next two are for defence and health.
    PlainAttackOfAll = 7901,
    PlainDefenceOfAll = 7902,
    PlainHealthOfAll = 7903,
    TitanPveAttack = 7911,
    TitanPveHp = 7912,
    HeroAttribute = 8001,  // bonus on a hero's attribute; the first of four, in the order of HeroValues::Attribute
    LAN_Key = 9201,        // its value isn't a bonus, but the key of a text that the client shows
    TITANENERGYEFFECT = 9301,
};
}

// The effects of items: the first number in an item's effect. The second number is the amount, or the id of what the
// player gets, for example of a skin.
namespace ItemEffectId {
enum Id : int32_t {
    Energy = 1151,
    Metal = 1152,
    Adamantium = 1153,
    Psychic = 1154,
    Diamonds = 1155,
    HeroExp = 1156,
    PlayerExp = 1157,
    Stamina = 1158,
    MissionStamina = 1159,
    VipPoints = 1160,
    HeroItem = 1161,  // equipment of heroes
    Buff = 1163,
    TitanSkin = 1164,
    SecondBuilder = 1165,
    MarchTrail = 1166,
    SpeedUp = 1170,  // for any job of the city; each of the next four effects is for one kind of job
    SpeedUpBuilding = 1171,
    SpeedUpResearch = 1172,
    SpeedUpTraining = 1173,
    SpeedUpHealing = 1174,
    SpeedUpMarch = 1175,
    RecallMarch = 1176,
    MoveAnywhere = 1177,
    MoveToAlliance = 1178,
    Chest = 1180,
    HeroShard = 4203,
};
}

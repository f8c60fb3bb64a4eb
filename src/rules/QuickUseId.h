#pragma once

// The lists of items that are offered for one purpose, as ids in the table ItemQuickUse.
namespace QuickUseId {
enum Id : int32_t {
    SpeedUpMarch = 1,
    SpeedUpBuilding = 2,
    SpeedUpResearch = 3,
    SpeedUpHealing = 4,
    SpeedUpTraining = 5,
    RecallMarch = 8,
    Stamina = 11,
    DisbandRally = 12,
    MissionStamina = 13,
    VipPoints = 14,
    SecondBuilder = 15,
    PlayerExp = 16,
    Energy = 101,
    Metal = 102,
    Adamantium = 103,
    Psychic = 104,
};
}

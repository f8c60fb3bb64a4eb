#pragma once
#include <cstdint>

// The kinds of buildings, as the tables number them; beside each what tables and texts call it, where that differs.
namespace BuildType {
enum : int32_t {
    None = 0,
    Ship = 1,
    Bridge = 2,          // Rampart
    DefensiveTower = 3,  // Turret
    Library = 4,         // Laboratory
    Radar = 5,
    Monastery = 6,     // CommandPost
    Cabin = 7,         // Quarters
    Prayer = 8,        // Garden
    OnlineReward = 9,  // SupplyPad
    WarShip = 10,      // AllianceHall
    Hospital = 11,
    Assault = 12,          // Lancers
    WiseMan = 13,          // Sages
    Shooting = 14,         // Marksmen
    Mechanical = 15,       // Walkers
    Auxiliary = 16,        // Drones
    Warehouse = 17,        // Storehouse
    Medical = 18,          // Clinic
    Prepare = 19,          // DrillYard
    Refined = 20,          // Reactor
    MineralFactory = 21,   // MetalMine
    FineGoldFactory = 22,  // VeliumMine
    PowerPlant = 23,       // AetherWell
    EventSquare = 24,      // Plaza
    WarRoom = 25,
    Assembly = 26,        // TitanHangar
    AdventurerBase = 27,  // HeroesHall
    Bunker = 28,          // Monument
};

constexpr bool IsBarracks(int type) { return type >= Assault && type <= Auxiliary; }
constexpr bool IsMine(int type) { return type >= Refined && type <= PowerPlant; }
}  // namespace BuildType

#pragma once

// The kinds of buildings, as the tables number them. Where tables and texts use another name, a comment says so.
namespace BuildType {
enum : int32_t {
    None = 0,
    Ship = 1,
    Bridge = 2,          // named Rampart in the tables
    DefensiveTower = 3,  // named Turret in the tables
    Library = 4,         // named Laboratory in the tables
    Radar = 5,
    Monastery = 6,     // named CommandPost in the tables
    Cabin = 7,         // named Quarters in the tables
    Prayer = 8,        // named Garden in the tables
    OnlineReward = 9,  // named SupplyPad in the tables
    WarShip = 10,      // named AllianceHall in the tables
    Hospital = 11,
    Assault = 12,          // named Lancers in the tables
    WiseMan = 13,          // named Sages in the tables
    Shooting = 14,         // named Marksmen in the tables
    Mechanical = 15,       // named Walkers in the tables
    Auxiliary = 16,        // named Drones in the tables
    Warehouse = 17,        // named Storehouse in the tables
    Medical = 18,          // named Clinic in the tables
    Prepare = 19,          // named DrillYard in the tables
    Refined = 20,          // named Reactor in the tables
    MineralFactory = 21,   // named MetalMine in the tables
    FineGoldFactory = 22,  // named VeliumMine in the tables
    PowerPlant = 23,       // named AetherWell in the tables
    EventSquare = 24,      // named Plaza in the tables
    WarRoom = 25,
    Assembly = 26,        // named TitanHangar in the tables
    AdventurerBase = 27,  // named HeroesHall in the tables
    Bunker = 28,          // named Monument in the tables
};

constexpr bool IsBarracks(int type) { return type >= Assault && type <= Auxiliary; }
constexpr bool IsMine(int type) { return type >= Refined && type <= PowerPlant; }
}  // namespace BuildType

#pragma once

// Numbers by which the server rewards players. Tests compare them with the prices in the tables.
namespace RewardRules {

inline constexpr int kFindsOfAHunt = 2;                    // items that a victory over a husk brings
inline constexpr int kLowestPiece = 2, kHighestPiece = 5;  // qualities of the equipment that the titan finds
inline constexpr int kPowerOfAPoint = 5;                   // power of new soldiers for a point of the contest
inline constexpr int kHoursOfOrders = 8;                   // after these hours the orders can be done again

}  // namespace RewardRules

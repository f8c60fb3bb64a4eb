#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

// Numbers by which the server rewards players. Tests compare them with the prices in the tables.
namespace RewardRules {

inline constexpr int kFindsOfAHunt = 2;                    // items that a victory over a husk brings
inline constexpr int kLowestPiece = 2, kHighestPiece = 5;  // qualities of the equipment that the titan finds
inline constexpr int kPowerOfAPoint = 5;                   // power of new soldiers for a point of the contest
inline constexpr int kHoursOfOrders = 8;                   // after these hours the orders can be done again

// Returns the rewards for a main ship of this level, as [item id, amount]. A reward with a third number in the table is
// only for players whose ship has reached this level. If an item stands there several times, the amounts are added up.
inline std::vector<std::vector<int32_t>> ItemsFor(const std::vector<std::vector<int32_t>>& rewards, int shipLevel) {
    std::vector<std::vector<int32_t>> items;
    for (const auto& item : rewards) {
        if (item.size() < 2 || (item.size() > 2 && item[2] > shipLevel)) continue;
        const auto same = std::ranges::find_if(items, [&](const auto& other) { return other[0] == item[0]; });
        same == items.end() ? items.push_back({item[0], item[1]}) : void((*same)[1] += item[1]);
    }
    return items;
}

}  // namespace RewardRules

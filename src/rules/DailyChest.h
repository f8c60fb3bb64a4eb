#pragma once

// The chests for the day's points, as rows of the table DailyTaskBox.
namespace DailyChest {

// Returns what a chest contains for a main ship of this level, as [item id, amount]. An item with a third number in the
// table is only in the chests of players whose ship has reached this level.
inline std::vector<std::vector<int32_t>> ItemsOf(const auto& chest, int shipLevel) {
    std::vector<std::vector<int32_t>> items;
    for (const auto& item : chest.GetBoxItem())
        if (item.size() == 2 || (item.size() > 2 && item[2] <= shipLevel)) items.push_back({item[0], item[1]});
    return items;
}

}  // namespace DailyChest

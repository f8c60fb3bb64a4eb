#pragma once

// An item and its count, as in a list of rewards.
struct ItemInfoEntity {
    int id = 0, count = 0;
    int quality = 0;         // sort key that the code creating the list may use
    Vector3 endPosition{0};  // where the picture flies to, in world space; zero means the item's usual place

    static Ref<ItemInfoEntity> Of(int id, int count) { return MakeRef(ItemInfoEntity{.id = id, .count = count}); }
    // Converts pairs of item and count, as tables list them. Pairs with the item 0 are left out.
    static std::vector<Ref<ItemInfoEntity>> OfPairs(const std::vector<std::vector<int32_t>>& pairs) {
        std::vector<Ref<ItemInfoEntity>> items;
        for (const auto& pair : pairs)
            if (pair.size() > 1 && pair[0] != 0) items.push_back(Of(pair[0], pair[1]));
        return items;
    }
    static constexpr size_t kMostInPopup = 8;  // items for which the popup of rewards has room

    // Returns one list with the items of both, in which the counts of equal items are added up.
    static std::vector<Ref<ItemInfoEntity>> Joined(std::vector<Ref<ItemInfoEntity>> items,
                                                   const std::vector<Ref<ItemInfoEntity>>& more) {
        for (const auto& item : more) {
            const auto same = std::ranges::find_if(items, [&](const auto& other) { return other->id == item->id; });
            if (same == items.end())
                items.push_back(item);
            else
                *same = Of(item->id, (*same)->count + item->count);
        }
        return items;
    }
};

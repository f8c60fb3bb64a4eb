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
};

#pragma once

// An item and how many of it, as rewards list them.
struct ItemInfoEntity {
    int id = 0, count = 0;
    int quality = 0;         // whatever the creator sorts by
    Vector3 endPosition{0};  // where its picture flies, in the world; nothing: where the item belongs

    static Ref<ItemInfoEntity> Of(int id, int count) {
        return MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = id, .count = count});
    }
    // Of item and count, as tables list them. The item 0 stands for none.
    static std::vector<Ref<ItemInfoEntity>> OfPairs(const std::vector<std::vector<int32_t>>& pairs) {
        std::vector<Ref<ItemInfoEntity>> items;
        for (const auto& pair : pairs)
            if (pair.size() > 1 && pair[0] != 0) items.push_back(Of(pair[0], pair[1]));
        return items;
    }
};

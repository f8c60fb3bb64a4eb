#pragma once

// An item and how many of it, as rewards list them.
struct ItemInfoEntity {
    int id = 0, count = 0;
    int quality = 0;         // whatever the creator sorts by
    Vector3 endPosition{0};  // where its picture flies, in the world; nothing: where the item belongs

    static Ref<ItemInfoEntity> Of(int id, int count) {
        return MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = id, .count = count});
    }
};

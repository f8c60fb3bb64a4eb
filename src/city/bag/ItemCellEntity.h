#pragma once

// An item that is offered for immediate use: for a job, a resource, VIP points or stamina.
struct ItemCellEntity {
    Ref<Msg::BagInfo> bagInfo;
    std::string blockId;     // id of the block that the item is used on; may be empty
    int quickUseItemId = 0;  // id of the row in ItemQuickUse that lists the item
    bool useVipItem = false;
    // Returns how much is still missing, in the unit of the item's value. An empty delegate means that the need is
    // unknown.
    Delegate<int64_t()> needNum;
};

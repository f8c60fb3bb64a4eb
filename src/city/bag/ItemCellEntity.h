#pragma once
#include <string>

namespace Msg {
struct BagInfo;
}

// An item that is offered for immediate use on a job, a resource or a march.
struct ItemCellEntity {
    Ref<Msg::BagInfo> bagInfo;
    std::string blockId;     // what the item is used on; may be empty
    int quickUseItemId = 0;  // the list that offers it
    bool useVipItem = false;
    // Returns what is still missing, in the unit of the item's value; empty if the need is unknown.
    Delegate<int64_t()> needNum;
};

#pragma once
#include <string>

namespace Msg {
struct BagInfo;
}

// An item that is offered to be used at once, for a job, a resource or a march.
struct ItemCellEntity {
    Ref<Msg::BagInfo> bagInfo;
    std::string blockId;     // what it is used on; empty: on nothing in particular
    int quickUseItemId = 0;  // the list that offers it
    bool useVipItem = false;
    Delegate<int64_t()> needNum;  // what is missing by now, in the item's measure; nothing: no need is known
};

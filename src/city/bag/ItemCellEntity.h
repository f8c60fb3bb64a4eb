#pragma once
#include <string>

namespace Msg {
struct BagInfo;
}

// An item that is offered to be used at once, for a job, a resource or a march.
struct ItemCellEntity {
    Ref<Msg::BagInfo> bagInfo;
    std::string blockId;     // what it is used on; empty: on nothing in particular
    int64_t needNum = 0;     // what is still missing, in the item's measure
    int quickUseItemId = 0;  // the list that offers it
    int64_t totalTime = 0;   // when the need ends by itself, in server seconds; 0: never
    bool useVipItem = false;
};

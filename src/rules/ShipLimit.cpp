#include "rules/ShipLimit.h"

bool MayShipGrow(const Msg::ShipLvLimitInfo& limit, int shipLevel, int64_t now) {
    if (shipLevel < limit.limitLevel) return true;
    const bool isTime = now >= limit.openTime, areEnough = limit.curCount >= limit.needCount;
    switch (limit.limitType) {
        case 1: return isTime && areEnough;
        case 2:  // either the time or the count has to be reached; if one of them is 0, only the other counts
            return limit.openTime == 0 ? areEnough : isTime || (limit.needCount != 0 && areEnough);
        case 4: return false;  // the limit stays until a milestone raises it
        default: return true;
    }
}

#include "rules/ShipLimit.h"

bool MayShipGrow(const Msg::ShipLvLimitInfo& limit, int shipLevel, int64_t now) {
    if (shipLevel < limit.limitLevel) return true;
    const bool isTime = now >= limit.openTime, areEnough = limit.curCount >= limit.needCount;
    switch (limit.limitType) {
        case 1: return isTime && areEnough;
        // The ship may grow once the time has come or the count is reached. If only one of these conditions is set, it
        // alone counts.
        case 2: return limit.openTime == 0 ? areEnough : isTime || (limit.needCount != 0 && areEnough);
        case 4: return false;  // the limit stays until a milestone raises it
        default: return true;
    }
}

#include "rules/MilestoneUnlock.h"

#include "gds/Milepost.h"
#include "gds/ServerConfig.h"

Msg::ShipLvLimitInfo ShipLimitByMilestones(const std::function<bool(int milestone)>& isOver) {
    constexpr int kStagesToMilestone = 4;
    Msg::ShipLvLimitInfo limit{.limitLevel = ServerConfigManager::Instance()->GetMilepostShipLv(),
                               .limitType = kStagesToMilestone};
    for (const auto& [id, row] : MilepostManager::Instance()->GetAllDataDict()) {
        if (row->GetUnlockFunction() != MilestoneUnlock::ShipLevel) continue;
        if (!isOver(id)) {
            limit.needLevel = id;
            break;
        }
        limit.limitLevel = FirstOf(row->GetFunctionValue());
    }
    return limit;
}

/*
 * Keeps the state of the second-day gift from the server's latest message and tells the UI when it
 * changes.
 */
#include "hero/recruit/SecondDayModel.h"

#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "msg/common.h"

void SecondDayModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&SecondDayModel::ReceiveReward); }

void SecondDayModel::ReceiveReward(const Msg::SecondDayLoginRewardInfo& info) {
    isOffered = !info.got;
    // Stored as a point in time: 90 seconds left at 1000 gives 1090. GetTimeLeft() then returns 40
    // at 1050, and 0 from 1090 on.
    readyTime = OvrenUtils::GetCurrentSeverTime() + info.lefttime;
    NotifyUI();
}

int64_t SecondDayModel::GetTimeLeft() const {
    return std::max<int64_t>(0, readyTime - OvrenUtils::GetCurrentSeverTime());
}

std::vector<Ref<ItemInfoEntity>> SecondDayModel::GetGift() {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& item : ServerConfigManager::Instance()->GetSecondDayLandingAward())
        if (item.size() > 1 && item[0] != 0)
            items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item[0], .count = item[1]}));
    return items;
}

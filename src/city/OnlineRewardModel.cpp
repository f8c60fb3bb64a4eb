#include "city/OnlineRewardModel.h"

#include "city/BaseBuilding.h"
#include "city/BuildType.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/OnlineRewards.h"
#include "msg/dataModel.h"
#include "player/ItemInfoEntity.h"
#include "ui/UIManager.h"

void OnlineRewardModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&OnlineRewardModel::ReceiveReward);
    const Handle self(this);
    BaseBuilding::SetTipsOfType(BuildType::OnlineReward, [self](int) {
        const bool isReady = self && self->CheckOpen() && self->GetTimeLeft() <= 0;
        return isReady ? BuildTipsStatus::OnlineRewardGain : BuildTipsStatus::None;
    });
    BuildingTips::SetAction(BuildTipsStatus::OnlineRewardGain,
                            [](int) { UIManager::OpenMenuUI(UIName::UI_OnlineReward_fulltips); });
}

void OnlineRewardModel::ReceiveReward(const Msg::OnlineRewardInfo& info) {
    haveOnlineReward = true;
    lastTimeStamp = info.rewardTS;
    reward = info.rewardData;
    rewardIndex = std::max(1, info.rewardIndex);
    OvrenEventManager::SendMessage(EventName::RefreshOnlineReward);
}

bool OnlineRewardModel::CheckOpen() const {
    return haveOnlineReward && OnlineRewardsManager::Instance()->GetDataByID(rewardIndex);
}

int64_t OnlineRewardModel::GetTimeLeft() const { return lastTimeStamp - OvrenUtils::GetCurrentSeverTime(); }

int OnlineRewardModel::GetDuringTime() const {
    const auto row = OnlineRewardsManager::Instance()->GetDataByID(rewardIndex);
    return row ? row->GetTime() : 0;
}

std::vector<Ref<ItemInfoEntity>> OnlineRewardModel::GetReward() const {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& [id, count] : reward)
        items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = id, .count = count}));
    return items;
}

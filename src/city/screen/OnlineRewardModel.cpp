/*
 * Keeps the current timed gift as the server last pushed it and answers questions about it. Each
 * push replaces the whole state and then tells the listeners to read it again. The table only
 * supplies the waiting times and the last id.
 */
#include "city/screen/OnlineRewardModel.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/OnlineRewards.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

void OnlineRewardModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&OnlineRewardModel::ReceiveReward); }

void OnlineRewardModel::ReceiveReward(const Msg::OnlineRewardInfo& info) {
    haveOnlineReward = true;
    lastTimeStamp = info.rewardTS;
    reward = info.rewardData;
    rewardIndex = std::max(1, info.rewardIndex);
    OvrenEventManager::SendMessage(EventName::RefreshOnlineReward);
    // The state is complete before the messages go out, because listeners read it at once.
    if (const auto city = Model<BuildingInfoModel>())
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, city->GetBlockIdByType(BuildType::OnlineReward));
}

void OnlineRewardModel::InitBuildTypeData() {
    for (const auto& [id, row] : OnlineRewardsManager::Instance()->GetAllDataDict()) maxId = std::max(maxId, id);
}

// An index past the last id means that all gifts are taken: with a maxId of 8, index 9 closes the
// feature.
bool OnlineRewardModel::CheckOpen() const { return haveOnlineReward && rewardIndex <= maxId; }

int64_t OnlineRewardModel::GetTimeLeft() const {
    return CheckOpen() ? lastTimeStamp - OvrenUtils::GetCurrentSeverTime() : -1;
}

int OnlineRewardModel::GetDuringTime() const {
    const auto row = OnlineRewardsManager::Instance()->GetDataByID(rewardIndex);
    return row ? row->GetTime() : 0;
}

std::vector<Ref<ItemInfoEntity>> OnlineRewardModel::GetReward() const {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& [id, count] : reward) items.push_back(MakeRef(ItemInfoEntity{.id = id, .count = count}));
    return items;
}

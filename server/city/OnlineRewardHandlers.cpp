#include "gds/OnlineRewards.h"
#include "server/city/Bag.h"
#include "server/social/Mail.h"

namespace server {

static void Prepare(Player& player, Msg::OnlineRewardInfo& reward, int index) {
    reward.rewardIndex = index;
    reward.rewardData = {};
    const auto row = OnlineRewardsManager::Instance()->GetDataByID(index);
    if (!row) return;  // that was the last one
    reward.rewardTS = player.Now() + row->GetTime();
    reward.rewardData = Bag::ContentsOf(row->GetReward());
}

static const Mirror<Msg::OnlineRewardInfo> reward([](Player& player, Msg::OnlineRewardInfo& first) {
    Prepare(player, first, 1);
});

static const Handler onGetOnlineReward(RouteName::GetOnlineReward, [](Player& player, const Msg::GetOnlineReward&) {
    auto& reward = player.Get<Msg::OnlineRewardInfo>();
    Require(!reward.rewardData.empty(), "ErrorCode_AlreadyDone");
    Require(reward.rewardTS <= player.Now(), "ErrorCode_TooEarly");
    Bag(player).Give(reward.rewardData);
    Prepare(player, reward, reward.rewardIndex + 1);
});

// Every day begins with the first one. What has waited for him until midnight comes by mail.
static const OnNewDay again([](Player& player) {
    auto& reward = player.Get<Msg::OnlineRewardInfo>();
    const int64_t midnight = player.Now() / kDay * kDay;
    if (!reward.rewardData.empty() && reward.rewardTS <= midnight)
        SendSystemMail(player, SystemMailId::LeftOver, {}, reward.rewardData);
    Prepare(player, reward, 1);
});

}  // namespace server

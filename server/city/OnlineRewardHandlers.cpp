#include "gds/OnlineRewards.h"
#include "server/city/Bag.h"
#include "server/city/City.h"

namespace server {

// Levels of the main ship from which the rewards are larger. The groups of their drops are 10 higher each time.
static constexpr int kLevelsOfGrowth[] = {12, 18};

static void Prepare(Player& player, Msg::OnlineRewardInfo& reward, int index) {
    reward.rewardIndex = index;
    reward.rewardData = {};
    const auto row = OnlineRewardsManager::Instance()->GetDataByID(index);
    if (!row) return;  // the player has taken the last reward of the day
    reward.rewardTS = player.Now() + row->GetTime();
    const int ship = City(player).ShipLevel();
    const auto size = std::ranges::count_if(kLevelsOfGrowth, [=](int level) { return level <= ship; });
    reward.rewardData = Bag::ContentsOf(row->GetReward() + 10 * static_cast<int>(size));
}

static const Mirror<Msg::OnlineRewardInfo> reward([](Player& player, Msg::OnlineRewardInfo& first) {
    Prepare(player, first, 1);
});

static const Handler onGetOnlineReward([](Player& player, const Msg::GetOnlineReward&) {
    auto& reward = player.Get<Msg::OnlineRewardInfo>();
    Require(!reward.rewardData.empty(), "ErrorCode_AlreadyDone");
    Require(reward.rewardTS <= player.Now(), "ErrorCode_TooEarly");
    Bag(player).Give(reward.rewardData);
    Prepare(player, reward, reward.rewardIndex + 1);
});

// Begins the new day's series of rewards, in which each reward has a waiting time. If a reward of the day before is
// ready but not taken, it stays, and the new series begins once the player has taken it.
static const OnNewDay again([](Player& player) {
    auto& reward = player.Get<Msg::OnlineRewardInfo>();
    const bool isReady = !reward.rewardData.empty() && reward.rewardTS <= player.Now();
    if (!isReady) return Prepare(player, reward, 1);
    reward.rewardIndex = 0;  // once the player has taken the ready reward, the new day's first one follows
});

}  // namespace server

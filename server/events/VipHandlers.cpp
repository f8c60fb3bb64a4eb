#include "gds/Vip.h"
#include "rules/EffectId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/shop/Purchases.h"
#include "server/player/Portraits.h"

namespace server {

static const Mirror<Msg::VipInfo> vip([](Player&, Msg::VipInfo& first) { first.vipLv = 1; });

static const ItemEffect points({ItemEffectId::VipPoints}, [](Player& player, const ItemUse& use) {
    auto& vip = player.Get<Msg::VipInfo>();
    Add(vip.vipExp, use.amount);
    const auto next = [&] { return VipManager::Instance()->GetDataByID(vip.vipLv + 1); };
    for (auto row = next(); row && vip.vipExp >= row->GetNeedExp(); row = next()) {
        vip.vipExp -= row->GetNeedExp();
        ++vip.vipLv;
    }
    UnlockPortraits(player);
    City(player).SumEffects();
});

static const EffectSource privileges([](Player& player, EffectSums& sums) {
    if (const auto row = VipManager::Instance()->GetDataByID(player.Get<Msg::VipInfo>().vipLv))
        sums.Add(row->GetEffect());
});

// Gives the gift of the player's VIP level, once a day.
static const Handler onGetVipDailyReward([](Player& player, const Msg::GetVipDailyReward&) {
    auto& vip = player.Get<Msg::VipInfo>();
    Require(!vip.dailyReward, "ErrorCode_AlreadyDone");
    vip.dailyReward = true;
    vip.nextTime = player.Now() / kDay * kDay + kDay;
    Bag(player).Give(VipManager::Instance()->GetDataByID(vip.vipLv)->GetVIPDailyGiftBag());
});

static const OnPurchase packOfLevel([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    for (const auto& [level, row] : VipManager::Instance()->GetAllDataDict())
        if (row->GetRechargeGiftId() == offer.GetID()) player.Get<Msg::VipInfo>().buyRewardLv.push_back(level);
});

static const OnNewDay giftAgain([](Player& player) { player.Get<Msg::VipInfo>().dailyReward = false; });

}  // namespace server

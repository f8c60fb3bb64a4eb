// Gifts for signing in each day and for sharing the game, and those of the growth fund, which players buy.
#include "gds/GrowthFund.h"
#include "gds/ServerConfig.h"
#include "gds/Sign.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/activities/Activities.h"

namespace server {

namespace {

constexpr int kDaysOfWeek = 7;

Ref<Ovren::GDS::Sign> SignRow(int week, int day) {
    for (const auto& [id, row] : SignManager::Instance()->GetAllDataDict())
        if (row->GetWeek() == week && row->GetSignDay() == day) return row;
    return nullptr;
}

}  // namespace

static const ActivityKind fund(ActivityType::FundActivity, {});
static const ActivityKind notices(ActivityType::NotifyActiviy, {});
static const ActivityKind sharing(ActivityType::Share, {});

static const Mirror<Msg::DailySignInfo> signIn([](Player&, Msg::DailySignInfo& first) { first.week = 1; });

// Lets the player sign in again on a new day. A missed day costs nothing. The rewards grow every seven weeks. After the
// last week of the table, its last seven weeks follow again.
static const OnNewDay signAgain([](Player& player) {
    if (!player.world.Has<Msg::DailySignInfo>(player.uid)) return;
    auto& state = player.Get<Msg::DailySignInfo>();
    state.sign = false;
    if (state.day >= kDaysOfWeek)
        state = {.week = SignRow(state.week + 1, 1) ? state.week + 1 : std::max(state.week - 6, 1)};
});

int HeroOfDailyGifts(Player& player) {
    const auto last = SignRow(player.Get<Msg::DailySignInfo>().week, kDaysOfWeek);
    return last && last->GetPreview().size() > 1 ? last->GetPreview()[1] : 0;
}

static const Handler onGetSignReward([](Player& player, const Msg::GetSignReward&) {
    auto& state = player.Get<Msg::DailySignInfo>();
    Require(!state.sign, "ErrorCode_AlreadyDone");
    const auto row = Known(SignRow(state.week, ++state.day));
    state.sign = true;
    for (const auto& award : row->GetSignAward()) Bag(player).Give(award.at(1), award.at(2));
});

static const Handler onGetShareReward([](Player& player, const Msg::GetShareReward& request) {
    Require(request.type == ShareActivity::Page || request.type == ShareActivity::Community, "ErrorCode_NoSuchThing");
    const auto part = Participation::In(player, request.type);
    Require(!std::exchange(part.info.isFinish, true), "ErrorCode_AlreadyDone");
    const auto config = ServerConfigManager::Instance();
    Bag(player).Give(request.type == ShareActivity::Page ? config->GetFacebookReward() : config->GetDiscordReward());
});

static const Mirror<Msg::GrowthFundGiftInfo> growthFund;

static const Handler onGetGrowthFundGift([](Player& player, const Msg::GetGrowthFundGift& request) {
    auto& state = player.Get<Msg::GrowthFundGiftInfo>();
    const auto step = GrowthFundManager::Instance()->GetDataByID(request.id);
    Require(step && state.isBuy, "ErrorCode_NotOpen");
    Require(City(player).ShipLevel() >= step->GetCarrierLv(), "ErrorCode_LevelTooLow");
    Require(std::ranges::count(state.ids, request.id) == 0, "ErrorCode_AlreadyDone");
    state.ids.push_back(request.id);
    Bag(player).Give(ItemId::Diamonds, step->GetReturnDiamonds());
});

}  // namespace server

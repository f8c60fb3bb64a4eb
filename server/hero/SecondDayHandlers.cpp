#include "gds/ServerConfig.h"
#include "server/city/Bag.h"
#include "server/hero/SecondDay.h"

namespace server {

namespace {

// The gift that a new player can collect once, from the second day on.
struct SecondDay {
    int64_t from = 0;
    bool isTaken = false;
    BOUND_RECORD(SecondDay)
};
BIND(SecondDay, from, isTaken)

void TellGift(Player& player) {
    const auto& gift = player.Get<SecondDay>();
    player.Push(Msg::SecondDayLoginRewardInfo{.got = gift.isTaken, .lefttime = player.world.Left(gift.from)});
}

}  // namespace

bool IsSecondDayGiftReady(Player& player) {
    const auto& gift = player.Get<SecondDay>();
    return !gift.isTaken && gift.from <= player.Now();
}

static const Beginning<SecondDay> gift([](Player& player, SecondDay& first) {
    first.from = player.Now() / kDay * kDay + kDay;
});

static const OnEnter tellGift(TellGift);

static const Handler onGetSecondDayLoginReward([](Player& player, const Msg::GetSecondDayLoginReward&) {
    auto& gift = player.Get<SecondDay>();
    Require(!gift.isTaken, "ErrorCode_AlreadyDone");
    Require(gift.from <= player.Now(), "ErrorCode_TooEarly");
    gift.isTaken = true;
    Bag(player).Give(ServerConfigManager::Instance()->GetSecondDayLandingAward());
    TellGift(player);
});

}  // namespace server

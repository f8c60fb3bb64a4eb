// The trail that is shown behind a player's marches: the default one, that of subscribers, or one that an item lends
// for a while.
#include "gds/ResourceGroupConfig.h"
#include "rules/EffectId.h"
#include "server/city/Bag.h"
#include "server/world/marches/MarchNews.h"

namespace server {

namespace {

enum Trail { kPlainTrail = 0, kSubscribersTrail = 1, kLentTrail = 2 };

struct LentTrail {
    int64_t until = 0;
    BOUND_RECORD(LentTrail)
};
BIND(LentTrail, until)

int64_t OwnedUntil(Player& player, int trail) {
    const auto row = ResourceGroupConfigManager::Instance()->GetDataByID(trail);
    if (row && row->GetIsDefaultUnlock()) return INT64_MAX;
    if (trail == kSubscribersTrail) return player.Get<Msg::PlayerInfo>().subscribeExpire;
    return trail == kLentTrail ? player.Get<LentTrail>().until : 0;
}

void Wear(Player& player, int trail);

// Runs when the player's right to use a trail ends. Shows the default trail again, unless the right has been prolonged
// since.
const Timer trailEnds("TrailEnds", [](Player& player, int64_t) {
    const int trail = player.Get<Msg::PlayerInfo>().marchFire;
    Wear(player, OwnedUntil(player, trail) > player.Now() ? trail : kPlainTrail);
});

void Wear(Player& player, int trail) {
    player.Get<Msg::PlayerInfo>().marchFire = trail;
    const int64_t until = OwnedUntil(player, trail);
    until == INT64_MAX || until <= player.Now() ? trailEnds.Stop(player, 0) : trailEnds.Start(player, 0, until);
    for (const March* march : March::AllOf(player)) ShowLooks(player.world, *march);
}

}  // namespace

static const ItemEffect lendsTrail({ItemEffectId::MarchTrail}, [](Player& player, const ItemUse& use) {
    int64_t& until = player.Get<LentTrail>().until;
    until = std::max(until, player.Now()) + use.amount;
    Wear(player, kLentTrail);
});

static const Handler onChangeMarchFire([](Player& player, const Msg::ChangeMarchFire& request) {
    Require(OwnedUntil(player, request.id) > player.Now(), "ErrorCode_NotOpen");
    Wear(player, request.id);
});

}  // namespace server

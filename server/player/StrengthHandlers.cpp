/*
 * Keeps two separate stores of points for a player, one for marches and one for missions, in the
 * same StrengthData. Spending and adding both lead to WaitForNext, which sets one timer for each
 * kind while points are missing. The timer adds one point through Add, and so sets itself again
 * until the store is full.
 */
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "server/city/Bag.h"
#include "server/player/Strength.h"

namespace server {

static const Mirror<Msg::StrengthData> strength([](Player&, Msg::StrengthData& first) {
    const int most = ServerConfigManager::Instance()->GetPhysicalLimit();
    first.curStrength = first.maxStrength = first.actionPower = most;
});

static const Timer recovers("Recovers", [](Player& player, int64_t kind) {
    Strength(player, static_cast<Strength::Kind>(kind)).Add(1);
});

// Returns a reference into the player's data, so Spend and Add change the stored number directly.
int32_t& Strength::Points() const {
    auto& data = player_.Get<Msg::StrengthData>();
    return kind_ == Marches ? data.actionPower : data.curStrength;
}

int Strength::Most() const {
    return kind_ == Marches ? ServerConfigManager::Instance()->GetPhysicalLimit()
                            : player_.Get<Msg::StrengthData>().maxStrength;
}

void Strength::Spend(int points) {
    Require(Points() >= points, "ErrorCode_NoStamina");
    Points() -= points;
    // A timer that already runs keeps its end, so spending again doesn't put off the next point.
    if (!recovers.End(player_, kind_)) WaitForNext();
}

void Strength::Add(int points) {
    // Without the qualifier, the name would find this method, which takes only one argument.
    server::Add(Points(), points);
    WaitForNext();
}

void Strength::WaitForNext() const {
    const auto running = recovers.End(player_, kind_);
    if (Points() >= Most()) return recovers.Stop(player_, kind_);
    // Points added early, as by an item, keep the current wait. A missing or past end begins a
    // full one.
    const int64_t next = running && *running > player_.Now()
                             ? *running
                             : player_.Now() + ServerConfigManager::Instance()->GetPhysicalRecovery();
    recovers.Start(player_, kind_, next);
    auto& data = player_.Get<Msg::StrengthData>();
    if (kind_ == Marches)
        data.nextActionPower = static_cast<int32_t>(next);
    else
        data.nextTime = next;
}

static const ItemEffect forMarches({ItemEffectId::Stamina}, [](Player& player, const ItemUse& use) {
    Strength(player, Strength::Marches).Add(static_cast<int>(use.amount));
});
static const ItemEffect forMissions({ItemEffectId::MissionStamina}, [](Player& player, const ItemUse& use) {
    Strength(player, Strength::Missions).Add(static_cast<int>(use.amount));
});

}  // namespace server

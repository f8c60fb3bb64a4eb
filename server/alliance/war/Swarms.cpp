#include "server/alliance/war/Swarms.h"

#include "engine/Dice.h"
#include "gds/ServerConfig.h"
#include "rules/NoticeId.h"
#include "server/social/Chat.h"
#include "server/world/map/Homes.h"
#include "server/world/map/Views.h"
#include "server/world/map/Wilds.h"

namespace server {

namespace {

constexpr int kSwarmReach = 22;  // tiles; largest distance of the bosses from the player's city, along each axis

struct SwarmsOut {
    int32_t season = 0;
    BOUND_RECORD(SwarmsOut)
};
BIND(SwarmsOut, season)

}  // namespace

std::optional<SwarmSeason> SwarmSeason::Now(Player& player) {
    for (const auto& [id, row] : ActivityCenterManager::Instance()->GetAllDataDict())
        if (row->GetType() == ActivityType::BossGroup)
            if (const auto run = ActivityRun::Next(player, *row); run && run->start <= player.Now())
                return SwarmSeason{*row, *run};
    return std::nullopt;
}

int SwarmSeason::PointsFor(int level) { return ServerConfigManager::Instance()->GetBossKillPoint().at(level > 1); }

// The group bosses appear around the city of the first player who opens the map during the event, and stay until they
// are killed or the event ends. Other players find some by searching.
static const OnMapOpened swarmsComeOut([](Player& player) {
    const auto season = SwarmSeason::Now(player);
    World& world = player.world;
    if (!season || std::exchange(world.Get<SwarmsOut>(0).season, season->run.season) == season->run.season) return;
    const MapTile home = HomeOf(world, player.uid);
    const auto near = [](int place) {
        return std::clamp(place + Dice::Roll(-kSwarmReach, kSwarmReach), 1, kMapSize - 2);
    };
    int level = 0;
    for (const int count : ServerConfigManager::Instance()->GetBossRefreshNum()) {
        auto swarm = world.Unsaved<Wilds>().Make(Wilds::GroupBoss, ++level);
        if (!swarm) continue;
        swarm->until = season->run.end;
        for (int i = 0; i < count; ++i) Atlas(world).CallUp(*swarm, {near(home.x), near(home.y)});
    }
    Announce(world, 0, NoticeId::SwarmsAppear);
});

}  // namespace server

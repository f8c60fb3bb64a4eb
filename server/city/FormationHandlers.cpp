#include "gds/Army.h"
#include "server/hero/Heroes.h"

namespace server {

// Number of formations that a player can store for marches, and of heroes in each.
static constexpr int kFormations = 5, kPlaces = 3;

static const Mirror<Msg::TeamInfo> formations;

static const Handler onSetTeam([](Player& player, const Msg::SetTeam& request) {
    Require(request.teamId >= 0 && request.teamId < kFormations && request.heroId.size() <= kPlaces,
            "ErrorCode_NoSuchThing");
    for (const int hero : request.heroId) Require(hero == 0 || Heroes(player).Has(hero), "ErrorCode_NoSuchThing");
    for (const auto& troop : request.troops)
        Require(troop->count > 0 && ArmyManager::Instance()->GetDataByID(troop->troopId), "ErrorCode_NoSuchThing");

    auto& teams = player.Get<Msg::TeamInfo>().teams;
    std::erase_if(teams, [&](const auto& team) { return team->teamId == request.teamId; });
    teams.push_back(MakeRef(Msg::Team{.teamId = request.teamId, .hero = request.heroId, .troops = request.troops}));
});

}  // namespace server

#include "tests/support/MapSetup.h"

#include "server/alliance/Alliance.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/world/map/Homes.h"
#include "server/world/map/Wilds.h"

namespace MapSetup {

MapTile PutWild(Player& player, int kind, int level) {
    const MapTile home = server::HomeOf(player.world, player.uid);
    const server::MapNode node = server::Wilds().Make(kind, level).value();
    return server::Atlas(player.world).CallUp(node, {home.x + 2, home.y - 2}).tile;
}

int64_t PutStranger(Player& player, int lancers) {
    static constexpr int kShipOfLevel8 = 108;
    Player stranger(player.world, player.world.NewId());
    const MapTile home = server::HomeOf(player.world, player.uid);
    server::City(stranger).SetLevelId(1, kShipOfLevel8);
    server::DropShield(stranger);
    server::MoveCity(stranger, server::Atlas(player.world).FreeNear({home.x - 3, home.y + 3}, 2));
    stranger.Get<Msg::SoldierList>().soldiers = {};
    if (lancers > 0) server::AddTroops(stranger, kLancers, lancers);
    return stranger.uid;
}

int64_t PutAlly(Player& player, int lancers) {
    if (server::AllianceIdOf(player.world, player.uid) == 0)
        server::Alliance::Found(player.world, {.name = "Good Company", .tag = "GCO", .flag = "101_1_1_101"},
                                player.uid);
    const int64_t ally = PutStranger(player, lancers);
    server::Alliance::Of(player).Admit(ally);
    return ally;
}

Msg::C2SWorldMarch Order(Msg::MarchType type, MapTile to, int lancers, std::vector<int64_t> goods) {
    const auto soldiers = MakeRef<Msg::SoldierData>();
    if (lancers != 0)
        soldiers->troops.push_back(MakeRef<Msg::Troop>(Msg::Troop{.troopId = kLancers, .count = lancers}));
    return {
        .point = MakeRef<Msg::WPoint>(to.Point()), .type = type, .soldiers = soldiers, .resources = std::move(goods)};
}

server::March& Send(Player sender, Msg::MarchType type, MapTile to, int lancers, std::vector<int64_t> goods) {
    return server::Dispatch(sender, Order(type, to, lancers, std::move(goods)));
}

void SendRally(Player leader, MapTile to, int lancers, int wait) {
    static constexpr int kRallyPlot = 7, kRallyBuildingOfLevel7 = 707;
    server::Alliance::Found(leader.world, {.name = "Raiders", .tag = "RDR", .flag = "102_1_1_101"}, leader.uid);
    Player member(leader.world, PutAlly(leader, lancers));
    for (Player* each : {&leader, &member}) server::City(*each).SetLevelId(kRallyPlot, kRallyBuildingOfLevel7);
    auto call = Order(Msg::MarchType::Battle, to, lancers);
    call.rallyTime = wait;
    const server::March& rally = server::Dispatch(leader, call);
    auto answer = Order(Msg::MarchType::Union, rally.from, lancers);
    answer.rallyId = rally.Name();
    server::Dispatch(member, answer);
}

}  // namespace MapSetup

#include "server/world/fights/Reports.h"

#include "rules/ReportRules.h"
#include "rules/Shares.h"
#include "rules/TroopPrice.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/host/Handler.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

void AddFighter(Msg::BattleReportTroop& troop, const Army& army, const Fighter& fighter) {
    troop.kill += fighter.kills;
    const bool hasFallen = fighter.Standing() == 0;
    if (fighter.role == Fighter::Titan) {
        troop.titan = MakeRef(Msg::BattleReportTitan{fighter.kills, hasFallen, army.titan->Level, fighter.id,
                                                     fighter.key, army.titan->FightScore});
    } else if (fighter.role == Fighter::Hero) {
        const Msg::Hero& hero = *std::ranges::find(army.heroes, fighter.id, &Msg::Hero::heroId);
        troop.heros.push_back(MakeRef(Msg::BattleReportHero{fighter.id, fighter.kills, hasFallen, fighter.key,
                                                            hero.star, hero.level, hero.qualityLevel}));
    } else {
        const int wounded = fighter.Fallen() - fighter.dead;
        troop.soldier.push_back(MakeRef(Msg::BattleReportSoldier{fighter.id, fighter.count, fighter.kills, fighter.dead,
                                                                 wounded, fighter.Standing(), fighter.key}));
        troop.wounded += wounded;
        troop.alive += fighter.Standing();
        troop.dead += fighter.dead;
    }
}

}  // namespace

void OnReport::Send(World& world, int64_t uid, const Report& report) {
    if (uid == 0 || IsNeighbour(world, uid)) return;
    Player player(world, uid);
    RunAll(world, uid, player, report);
}

std::string NewReportId(World& world) { return std::to_string(world.NewId()); }
int64_t ReportTime(World& world) { return world.Now() * 1'000'000'000; }

Ref<Msg::BattleReportPostion> ReportPlace(World& world, const MapNode& node) {
    const int64_t holder = NodeKind::Of(node).HolderOf(world, node);
    return MakeRef(Msg::BattleReportPostion{.X = node.tile.x,
                                            .Y = node.tile.y,
                                            .MapType = node.type,
                                            .ID = node.cid,
                                            .OwnerName = NameOf(world, holder),
                                            .OwnerAllianceName = TagOf(world, holder)});
}

Ref<Msg::BattleReportTroop> ReportParty(World& world, const Party& party, const std::vector<Party>& side) {
    const Army& army = party.army;
    auto troop =
        MakeRef(Msg::BattleReportTroop{.OwnerType = army.owner == 0 ? kNpcOwner : 0,
                                       .OwnerId = army.owner == 0 ? army.npc : army.owner,
                                       .OwnerName = NameOf(world, army.owner),
                                       .OwnerAllianceName = TagOf(world, army.owner),
                                       .heroFightScore = army.HeroPower(),
                                       .totalFightScore = army.Power() - army.HeroPower(),
                                       .soldierTotal = army.Count(),
                                       .lossScore = TroopPower(party.Fallen()),
                                       .damageRatio = std::llround(kWholeShare * party.ShareOf(side)),
                                       .HeadId = army.owner == 0 ? 0 : world.Get<Msg::PlayerInfo>(army.owner).HeadId});
    for (const auto& [effect, value] : army.effects)
        if (IsFightingEffect(effect)) troop->addAttrs.Set(effect, value);
    for (const Fighter& fighter : party.fighters) AddFighter(*troop, army, fighter);
    return troop;
}

// Sends the outcome of a fight once the client has shown the fight for a while. If the march no longer fights, the
// outcome is sent at once.
static const Timer fightHasBeenSeen("FightHasBeenSeen", [](Player& player, int64_t outcome) {
    const auto& news = player.world.Get<Msg::PushWorldMarchBattle>(outcome);
    const March* march = March::Find(player.world, news.marchUid);
    if (march && march->state == Msg::MarchState::Battlle && march->end > player.Now())
        return fightHasBeenSeen.Start(player, outcome, march->end);
    player.Push(news);
    player.world.Delete<Msg::PushWorldMarchBattle>(outcome);
});

void TellOutcome(World& world, int64_t uid, const March& march, const MapNode& place, bool isAttacker, bool hasWon) {
    Player player(world, uid);
    if (!player.IsOnline()) return;
    const auto target = DescribeNode(player, place);
    const int64_t outcome = world.NewId();
    world.Get<Msg::PushWorldMarchBattle>(outcome) = {.marchUid = march.Name(),
                                                     .result = hasWon ? 1 : 0,
                                                     .marchType = static_cast<int32_t>(march.type),
                                                     .desName = target->name,
                                                     .desCid = place.cid,
                                                     .desType = place.type,
                                                     .desAllianceShortName = target->allianceShortName,
                                                     .point = target->point,
                                                     .attackType = isAttacker ? 1 : 2,
                                                     .attackName = NameOf(world, march.owner),
                                                     .attackAlliancShortName = TagOf(world, march.owner),
                                                     .desAllianceName = target->allianceName};
    fightHasBeenSeen.Start(player, outcome, player.Now());
}

}  // namespace server

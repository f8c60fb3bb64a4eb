/*
 * Carries a battle from the marches that arrive to the reports that players read. The constructor
 * does the whole fight: it turns marches into armies, lets Fight find the outcome, takes the
 * fallen from marches and cities, runs the OnBattle functions and, except in a hunt, updates the
 * statistics. Announce and SendGuardsHome work from this stored outcome. If there is loot, the
 * marches must carry it before Announce is called, because the attackers' reports read their
 * cargo.
 */
#include "server/world/fights/Battle.h"

#include "rules/EffectId.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/player/Power.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

// Keeps the order of the marches, so the leader's army comes first, and ReportSide can take the
// first party for the leader.
std::vector<Army> ArmiesOf(World& world, const std::vector<March*>& marches) {
    std::vector<Army> armies;
    for (const March* march : marches) armies.push_back(Army::Of(world, *march));
    return armies;
}

// Returns how many more soldiers the player's hospitals can take. Bots build none, so they count as having enough beds.
int FreeBeds(Player& player) {
    if (IsNeighbour(player.world, player.uid)) return INT32_MAX;
    int beds = City(player).Effect(EffectId::InjuredLimitAddition);
    // Wounded soldiers are kept in two lists, and both occupy beds. The total may exceed the
    // limit, hence the lower bound of 0 below.
    for (const auto& [kind, count] : player.Get<Msg::SoldierList>().WoundedSoldiers) beds -= count;
    for (const auto& [kind, count] : player.Get<Msg::InjuredSoldierInfo>().soldiers) beds -= count;
    return std::max(0, beds);
}

// Returns whether `party` is the first army of its player on `side`. A player with several armies on this side gets
// only one report, and one victory or defeat in the statistics.
bool IsHisFirst(const Party& party, const std::vector<Party>& side) {
    const auto first = std::ranges::find(side, party.army.owner, [](const Party& each) { return each.army.owner; });
    // Compares addresses, so `party` must be an element of `side` itself; a copy would never count
    // as the first.
    return &party == &*first;
}

}  // namespace

// `marches` must not be empty, since the first one is taken as the leader. The members are
// initialized in the order of their declaration: fight_ reads marches_, which must therefore stay
// declared before it. The argument `marches` has been moved from by then.
Battle::Battle(World& world, const MapNode& place, std::vector<March*> marches, const Terms& terms)
    : world_(world),
      place_(place),
      marches_(std::move(marches)),
      fight_(ArmiesOf(world, marches_), NodeKind::Of(place).Defenders(world, place), terms.rules) {
    for (Party& party : fight_.attackers) Suffer(party, terms.attackersDie, terms.isHunt);
    for (Party& party : fight_.defenders) Suffer(party, terms.defendersDie, terms.isHunt);
    // A march against a boss never counts as beaten: it is enough to hurt the boss.
    const bool isBoss = place.type == MapRules::Boss || place.type == MapRules::GroupBoss;
    for (March* march : marches_) march->hasLost = !fight_.isWon && !isBoss;
    // The functions run after the losses are taken but before the statistics change, and for
    // hunts, too.
    OnBattle::RunAll(world, marches_.front()->owner, world, place, *marches_.front(), fight_);
    if (terms.isHunt) return;
    for (const Party& party : fight_.attackers) Count(party, /*isAttacker=*/true);
    for (const Party& party : fight_.defenders) Count(party, /*isAttacker=*/false);
}

// Splits the fallen of each stack into dead and wounded, and books both. Every call counts the
// free beds anew, so a player's second army finds only the beds that his first one has left.
void Battle::Suffer(Party& party, double shareThatDies, bool isHunt) {
    if (party.army.owner == 0) {
        // Husks have no hospital and no stored soldiers to reduce, so all their fallen are dead.
        for (Fighter& husks : party.fighters) husks.dead = husks.Fallen();
        return;
    }
    Player player(world_, party.army.owner);
    auto& soldiers = player.Get<Msg::SoldierList>();
    int beds = isHunt ? INT32_MAX : FreeBeds(player);
    for (Fighter& fighter : party.fighters) {
        const int fallen = fighter.Fallen();
        // Only soldiers can die or be wounded; heroes and the titan come out of a fight without a
        // lasting loss here.
        if (fighter.role != Fighter::Soldiers || fallen == 0) continue;
        // With 100 fallen and a share of 0.25, 25 die and 75 need a bed. If only 50 beds are free,
        // 50 are wounded, and the other 50 are dead.
        const int wounded = std::min(beds, fallen - static_cast<int>(fallen * shareThatDies));
        beds -= wounded;
        fighter.dead = fallen - wounded;
        if (party.army.march != 0)
            world_.Get<March>(party.army.march).Lose(world_, fighter.id, fallen);
        else
            TakeTroops(soldiers.soldiers, fighter.id, fallen);
        // The wounded enter the player's list at once, even if their march is still away from the
        // city.
        AddTo(soldiers.WoundedSoldiers, fighter.id, wounded);
        player.Get<Msg::PlayerTgS2C>().TgDeadSoldier += fighter.dead;
    }
    // Done last, when all stacks have been reduced, so that the sum sees the final numbers.
    SumPower(player);
}

void Battle::Count(const Party& party, bool isAttacker) {
    if (party.army.owner == 0) return;
    auto& statistics = world_.Get<Msg::PlayerTgS2C>(party.army.owner);
    // Kills are added for every army, before the check below, so that those of a player's second
    // army aren't lost.
    for (const Fighter& fighter : party.fighters) statistics.TgKillSoldier += fighter.kills;
    if (!IsHisFirst(party, isAttacker ? fight_.attackers : fight_.defenders)) return;
    // isWon is seen from the attackers' side, so equality means that this party's side has won:
    // for a defender, both are false after a repelled attack.
    if (fight_.isWon == isAttacker) {
        ++statistics.TgBattleWin;
        ++(isAttacker ? statistics.TgAttackWin : statistics.TgDefenceWin);
    } else {
        ++statistics.TgBattleFail;
        ++(isAttacker ? statistics.TgAttackFail : statistics.TgDefenceFail);
    }
}

Ref<Msg::BattleReportArmy> Battle::ReportSide(const std::vector<Party>& side) const {
    auto army = MakeRef<Msg::BattleReportArmy>();
    for (const Party& party : side) army->BattleTroops.push_back(ReportParty(world_, party, side));
    // A place without defenders gives an empty side, which has no leader to name.
    if (side.empty()) return army;
    const Msg::BattleReportTroop& leader = *army->BattleTroops.front();
    army->OwnerType = leader.OwnerType;
    army->OwnerId = leader.OwnerId;
    army->OwnerName = leader.OwnerName;
    // If the army belongs to no player, the report names the alliance that holds the place.
    army->OwnerAllianceName = leader.OwnerType == kNpcOwner
                                  ? TagOf(world_, NodeKind::Of(place_).HolderOf(world_, place_))
                                  : leader.OwnerAllianceName;
    army->HeadId = leader.HeadId;
    return army;
}

void Battle::Announce(const std::vector<int64_t>& loot) const {
    const March& leader = *marches_.front();
    Msg::BattleReportInfo info{.time = ReportTime(world_),
                               .resources = loot,
                               .attackerInfo = ReportSide(fight_.attackers),
                               .defencerInfo = ReportSide(fight_.defenders),
                               .battleProcess = fight_.record,
                               .pos = ReportPlace(world_, place_)};
    // Brings the list to one entry per kind of cargo; missing kinds become 0, also when there is
    // no loot.
    info.resources.resize(March::kCargoKinds);
    // The defenders must come first: the loop for the attackers overwrites info.resources with the
    // cargo of single marches, but the defenders' report needs the whole loot.
    for (const bool isAttacker : {false, true}) {
        const bool hasWon = fight_.isWon == isAttacker;
        const auto &ours = isAttacker ? fight_.attackers : fight_.defenders,
                   &others = isAttacker ? fight_.defenders : fight_.attackers;
        const auto first =
            leader.isRally ? Report::MailSubtypeMassedAttackVictory : Report::MailSubtypeBattleAttackSuccess;
        // Relies on four subtypes in a row: attack won, attack lost, defence won, defence lost. A
        // beaten defender gets `first` + 2 + 1.
        info.type = static_cast<int32_t>(first) + (isAttacker ? 0 : 2) + (hasWon ? 0 : 1);
        info.battleId = NewReportId(world_);
        Report report{static_cast<MailSubType>(info.type), info.battleId, place_,
                      others.empty() ? 0 : others.front().army.owner, info};
        for (const Party& party : ours) {
            if (!IsHisFirst(party, ours)) continue;
            TellOutcome(world_, party.army.owner, leader, place_, isAttacker, hasWon);
            // An attacker's report shows only the loot of that player's troops, a victim's report shows all loot.
            if (isAttacker && !loot.empty()) {
                // Reports with different loot need ids of their own. Without loot, all players of
                // a side share one report id.
                report.id = info.battleId = NewReportId(world_);
                info.resources = world_.Get<March>(party.army.march).cargo;
                report.content = info;
            }
            OnReport::Send(world_, party.army.owner, report);
        }
    }
}

void Battle::SendGuardsHome() const {
    // The list comes from the copy of the place made before the fight, so it holds the marches
    // that stood there then.
    for (const int64_t id : place_.marches) {
        March& guard = world_.Get<March>(id);
        guard.hasLost = fight_.isWon;
        // Guards who have held the place stay, unless no soldier is left; such a march goes home
        // without counting as beaten.
        if (guard.hasLost || guard.soldiers.empty()) GoHome(world_, guard);
    }
}

}  // namespace server

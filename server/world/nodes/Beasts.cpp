// The husks on the map: monsters, which are killed in one fight or stay unhurt, and bosses, which keep their wounds
// until they are killed.
#include "gds/Army.h"
#include "gds/Boss.h"
#include "gds/Monster.h"
#include "rules/RewardRules.h"
#include "rules/Shares.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/player/Level.h"
#include "server/player/Power.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Wilds.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

using Items = OrderedMap<int32_t, int32_t>;

constexpr int kHighestRank = 5;
constexpr int64_t kWholeHealth = 10000;  // the number that stands for a boss's full health in reports
// The share of a boss's remaining health that a player has to take to win items. Without this limit, a single soldier
// would bring as many items as an army.
constexpr double kWorthAFind = 0.005;

const ActionCounter beatingMonsters(TaskKindId::BeatMonsters), beatingBosses(TaskKindId::BeatBosses);

const ActionCounter beatingWithOneType(TaskKindId::BeatWithOneType);

// Returns the type of the march's troops. If they have several types, returns 0.
int OnlyTypeIn(const March& march) {
    std::set<int> types;
    for (const SoldierStack& stack : march.soldiers)
        if (stack.count > 0) types.insert(ArmyManager::Instance()->GetDataByID(stack.kind)->GetUnitType());
    return types.size() == 1 ? *types.begin() : 0;
}

// Counts a victory for all levels up to this one, because tasks ask for a level "or higher".
void CountUpTo(const ActionCounter& deed, Player& player, int level, int times = 1) {
    for (int each = 1; each <= level; ++each) deed.Count(player, times, each);
}

Items Find(int dropGroup, int beaten = 1) {
    Items found;
    for (int i = 0; i < RewardRules::kFindsOfAHunt * beaten; ++i) {
        const Msg::ItemData thing = Bag::Draw(dropGroup);
        AddTo(found, thing.id, thing.count);
    }
    return found;
}

void PresentAlliance(Player& hunter, int gift) {
    const int64_t alliance = AllianceIdOf(hunter.world, hunter.uid);
    if (alliance != 0 && gift != 0) Alliance(hunter.world, alliance).Give(gift, hunter.uid);
}

Msg::MonsterReport ReportHunt(World& world, const MapNode& beast, const Party& party) {
    const auto troop = ReportParty(world, party, {});
    return {.MonsterId = beast.cid,
            .X = beast.tile.x,
            .Y = beast.tile.y,
            .LossScore = troop->lossScore,
            .wounded = troop->wounded,
            .total = troop->soldierTotal,
            .alive = troop->alive};
}

// A hunt whose fight is still shown on the map. What it brings and the report come when players have seen the end.
struct Hunt {
    MapNode beast;  // as the fight has left it
    std::vector<int32_t> heroes;
    int32_t onlyType = 0;  // type of the march's troops, if they had only one
    bool brings = false;   // whether the hunter gets a reward
    BOUND_RECORD(Hunt)
};
BIND(Hunt, beast, heroes, onlyType, brings)

void EndHunt(Player& hunter, const Hunt& hunt, Msg::MonsterReport report);

const Timer huntHasBeenSeen("HuntHasBeenSeen", [](Player& hunter, int64_t id) {
    World& world = hunter.world;
    const Hunt hunt = world.Get<Hunt>(id);
    const Msg::MonsterReport report = world.Get<Msg::MonsterReport>(id);
    world.Delete<Hunt>(id);
    world.Delete<Msg::MonsterReport>(id);
    EndHunt(hunter, hunt, report);
});

// Ends the hunt for this player when the march has stopped fighting.
void EndAfterFight(Player& hunter, const March& march, const Hunt& hunt, const Msg::MonsterReport& report) {
    const int64_t id = hunter.world.NewId();
    hunter.world.Get<Hunt>(id) = hunt;
    hunter.world.Get<Msg::MonsterReport>(id) = report;
    huntHasBeenSeen.Start(hunter, id, march.end);
}

class Monsters : public NodeKind {
public:
    Monsters() : NodeKind({MapRules::Monster}) {}

    std::vector<Army> Defenders(World&, const MapNode& monster) const override {
        const int rank = std::min(kHighestRank, 1 + (monster.level - 1) / 6);
        const int64_t power = Row(monster)->GetPower() * kPercentOfPower / 100;
        return {Army::OfHusks(kLooks[(monster.level - 1) % kLooks.size()], rank, power)};
    }

    void CheckAttack(Player& attacker, const MapNode& monster, bool isRally) const override {
        Require(!isRally, "ErrorCode_NotOpen");
        Require(monster.level <= attacker.Get<Msg::PlayerInfo>().monsterLv + 1, "ErrorCode_MonsterTooStrong");
    }

    int StaminaFor(const MapNode& monster) const override { return Row(monster)->GetCostPhysical(); }

    void Attacked(World& world, MapNode monster, const std::vector<March*>& attackers) const override {
        const March& march = *attackers.front();
        const int onlyType = OnlyTypeIn(march);  // before the battle, in which all soldiers of a type may fall
        const Battle battle(world, monster, attackers, {.isHunt = true});
        const bool isWon = battle.Outcome().isWon;
        if (isWon) Atlas(world).Remove(monster, /*isDefeated=*/true);
        if (IsNeighbour(world, march.owner)) return;
        Player hunter(world, march.owner);
        // The notice of the outcome shows what the report lists, so the report has to come first.
        EndAfterFight(hunter, march, {monster, march.heroes, onlyType, isWon},
                      ReportHunt(world, monster, battle.Outcome().attackers.front()));
        TellOutcome(world, hunter.uid, march, monster, /*isAttacker=*/true, isWon);
    }

    static void End(Player& hunter, const Hunt& hunt, Msg::MonsterReport report) {
        MailSubType kind = Report::MailSubtypeMonstorFail;
        if (hunt.brings) {
            kind = Reward(hunter, hunt.heroes, hunt.beast, report);
            if (hunt.onlyType > 0) beatingWithOneType.Count(hunter, HusksOn(hunt.beast), hunt.onlyType);
        }
        OnReport::Send(hunter.world, hunter.uid, {kind, NewReportId(hunter.world), hunt.beast, 0, report});
    }

private:
    // Power of a monster's troops, in per cent of the power that the client shows. So a player with the shown power
    // wins, whatever troops the player sends.
    static constexpr int64_t kPercentOfPower = 85;
    // The types of troops that monsters have. Each level has the next type of this list; after the last one it begins
    // again.
    static constexpr std::array kLooks{1, 3, 5, 4, 2};

    static Ref<Ovren::GDS::Monster> Row(const MapNode& monster) {
        return MonsterManager::Instance()->GetDataByID(monster.cid);
    }

    static MailSubType Reward(Player& hunter, const std::vector<int32_t>& heroes, const MapNode& monster,
                              Msg::MonsterReport& report) {
        const auto row = Row(monster);
        const int husks = HusksOn(monster);
        int32_t& beaten = hunter.Get<Msg::PlayerInfo>().monsterLv;
        const bool isFirst = monster.level > beaten;
        beaten = std::max(beaten, monster.level);
        report.items = Find(row->GetDropGroup(), husks);
        if (isFirst)
            for (const auto& [item, count] : Bag::ContentsOf(row->GetFirstDrop())) AddTo(report.items, item, count);
        report.exp = row->GetExp();

        Bag(hunter).Give(report.items);
        GainExperience(hunter, report.exp);
        for (const int hero : heroes) Heroes(hunter).AddExperience(Heroes(hunter).Get(hero), report.exp);
        SumPower(hunter);
        for (const int gift : row->GetDropLeagueGiftID()) PresentAlliance(hunter, gift);
        CountUpTo(beatingMonsters, hunter, monster.level, husks);
        CountForAlliance(hunter, TaskKindId::BeatMonsters, husks);
        return isFirst ? Report::MailSubtypeMonstorFirstWin : Report::MailSubtypeMonstorSuccess;
    }
};

class Bosses : public NodeKind {
public:
    Bosses() : NodeKind({MapRules::Boss, MapRules::GroupBoss}) {}

    void Describe(Player&, const MapNode& boss, Msg::WorldNodeData& seen) const override {
        seen.timeLeft = static_cast<int32_t>(boss.until);
        seen.curHp = boss.stock;
        seen.maxHp = HealthOf(boss);
    }

    void Detail(Player&, const MapNode& boss, Msg::S2CWorldGetDetail& detail) const override {
        detail.monsterHpCur = boss.stock;
        detail.monsterHpMax = HealthOf(boss);
        detail.endTime = boss.until;
    }

    std::vector<Army> Defenders(World&, const MapNode& boss) const override {
        const int rank = std::min(kHighestRank, 1 + boss.level / 2);
        Army army = Army::OfHusks(kWalkers, rank, boss.stock / Wilds::kHealthOfAPower);
        army.AddEffect(EffectId::AttackOfAll, kWholeShare);  // doubles the boss's attack
        return {army};
    }

    void CheckAttack(Player& attacker, const MapNode& boss, bool isRally) const override {
        Require(isRally || boss.type != MapRules::GroupBoss, "ErrorCode_NeedsRally");
        Require(attacker.Get<Msg::PlayerInfo>().monsterLv >= Row(boss)->GetMonsterLv(), "ErrorCode_MonsterTooStrong");
    }

    int StaminaFor(const MapNode& boss) const override { return Row(boss)->GetCostPhysical(); }

    void Attacked(World& world, MapNode boss, const std::vector<March*>& attackers) const override {
        const Battle battle(world, boss, attackers, {.rules = kBossRules, .isHunt = true});
        const Fight& fight = battle.Outcome();
        const int64_t before = boss.stock;
        boss.stock =
            fight.isWon ? 0 : std::max<int64_t>(1, std::llround(static_cast<double>(before) * fight.defendersLeft));
        fight.isWon ? Atlas(world).Remove(boss, /*isDefeated=*/true) : Atlas(world).Put(boss);
        const int64_t taken = (before - boss.stock) * kWholeHealth / HealthOf(boss);
        const double wound = 1 - static_cast<double>(boss.stock) / static_cast<double>(before);

        const Report ofAll = ReportTogether(world, boss, fight, taken);
        for (const Party& party : fight.attackers) {
            Player hunter(world, party.army.owner);
            Msg::MonsterReport own = ReportHunt(world, boss, party);
            own.leftHp = taken;
            if (boss.type == MapRules::GroupBoss) OnReport::Send(world, hunter.uid, ofAll);
            const bool brings = wound * party.ShareOf(fight.attackers) >= kWorthAFind;
            EndAfterFight(hunter, *attackers.front(), {.beast = boss, .brings = brings}, own);
            TellOutcome(world, hunter.uid, *attackers.front(), boss, /*isAttacker=*/true,
                        /*hasWon=*/boss.stock < before);
        }
        Player leader(world, attackers.front()->owner);
        if (fight.isWon) PresentAlliance(leader, Row(boss)->GetBossAllianceAward());
    }

    static void End(Player& hunter, const Hunt& hunt, Msg::MonsterReport report) {
        if (hunt.brings) Reward(hunter, hunt.beast, report);
        const MailSubType kind = hunt.beast.stock == 0 ? Report::KillBoss : Report::ChallengeBoss;
        // The common report about a group boss doesn't show what each player has found. So a player who has found
        // something also gets a report of their own.
        if (hunt.beast.type == MapRules::Boss || !report.items.empty())
            OnReport::Send(hunter.world, hunter.uid, {kind, NewReportId(hunter.world), hunt.beast, 0, report});
    }

private:
    static constexpr int kWalkers = 4;
    static constexpr Fight::Rules kBossRules{.rounds = 30, .attackersBreakAt = 0.7, .defendersBreakAt = 0.01};

    static Ref<Ovren::GDS::Boss> Row(const MapNode& boss) { return BossManager::Instance()->GetDataByID(boss.cid); }
    static int64_t HealthOf(const MapNode& boss) { return Row(boss)->GetPower() * Wilds::kHealthOfAPower; }

    static void Reward(Player& hunter, const MapNode& boss, Msg::MonsterReport& report) {
        report.items = Find(Row(boss)->GetDropGroup());
        Bag(hunter).Give(report.items);
        if (boss.stock > 0) return;
        report.extraitems = Bag::ContentsOf(Row(boss)->GetKillDownDrop());
        Bag(hunter).Give(report.extraitems);
        if (boss.type == MapRules::Boss) CountUpTo(beatingBosses, hunter, boss.level);
    }

    static Report ReportTogether(World& world, const MapNode& boss, const Fight& fight, int64_t taken) {
        Msg::BossReport report{.BossId = boss.cid, .X = boss.tile.x, .Y = boss.tile.y};
        report.leftHp = (boss.stock * kWholeHealth + HealthOf(boss) - 1) / HealthOf(boss);
        report.lossHp = taken;
        for (const Party& party : fight.attackers) {
            const auto& troop = report.troops.emplace_back(ReportParty(world, party, fight.attackers));
            report.LossScore += troop->lossScore;
            report.wounded += troop->wounded;
            report.total += troop->soldierTotal;
            report.alive += troop->alive;
        }
        return {fight.isWon ? Report::KillingAssemblyBoss : Report::ChallengeAssemblyBoss, NewReportId(world), boss, 0,
                report};
    }
};

void EndHunt(Player& hunter, const Hunt& hunt, Msg::MonsterReport report) {
    hunt.beast.type == MapRules::Monster ? Monsters::End(hunter, hunt, std::move(report))
                                         : Bosses::End(hunter, hunt, std::move(report));
}

const Monsters monsters;
const Bosses bosses;

}  // namespace

}  // namespace server

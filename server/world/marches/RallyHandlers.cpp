// How players call and join a rally, how it travels and attacks, and what its leader can do.
#include "gds/AssemblingTime.h"
#include "gds/ItemQuickUse.h"
#include "gds/ServerConfig.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/MapRules.h"
#include "rules/MarchRules.h"
#include "rules/QuickUseId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/world/marches/Attack.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"
#include "server/world/marches/MarchNews.h"
#include "server/world/marches/Rally.h"

namespace server {

namespace {

// Ties allies' marches to a leader's march and moves them as one. The link is a member's
// `captain`, which holds the id of the leader's march; no list of members is stored, so
// `MembersOf` looks them up anew each time. A member may join while the rally waits, halts in the
// leader's city until the wait ends, and then follows the rally's record. `RallyMarch` sets the
// common travel time on departure, attacks with all marches on arrival, and afterwards lets go of
// the members or sends them home. The handlers at the end show a rally, disband it or send out a
// single member.
constexpr int kDisbandedTip = 2;

// Refuses players without an alliance or without the building for rallies. Bots build nothing, so they don't need it.
void RequireFitToRally(Player& player) {
    Alliance::Of(player);
    Require(IsNeighbour(player.world, player.uid) || City(player).HighestLevel(BuildType::Cabin) > 0,
            "ErrorCode_NeedsBuilding");
}

// Choices count from 1, so choice 3 reads index 2. With four waits in the row, 1 to 4 are
// accepted, while 0 and 5 are refused.
int WaitOfChoice(const MapNode& target, int choice) {
    const auto row = AssemblingTimeManager::Instance()->GetDataByID(
        target.type == MapRules::GroupBoss ? MarchRules::kGroupBossWaits : MarchRules::kUsualWaits);
    Require(row && choice >= 1 && choice <= std::ssize(row->GetTime1()), "ErrorCode_NoSuchThing");
    return row->GetTime1()[choice - 1];
}

// Returns the rally with this name, or the one to which the march with this name belongs. Returns nothing if the rally
// is over.
const March* FindRally(World& world, const std::string& name) {
    // A member's march has a `captain` other than 0, and the search goes on to the leader's march.
    // That lookup may find nothing, so the result is checked again before use.
    const March* march = March::Find(world, name);
    if (march && march->captain != 0) march = world.Peek<March>(march->captain);
    return march && IsRallyUnderWay(*march) ? march : nullptr;
}

// The name of a member's march leads to the rally too, so the owner is compared on the rally that
// was found, not on the named march. `Get` then fetches the same record for changes.
March& RallyLedBy(Player& player, const std::string& name) {
    const March* rally = FindRally(player.world, name);
    Require(rally && rally->IsThreat(), "ErrorCode_RallyIsGone");
    Require(rally->owner == player.uid, "ErrorCode_NoRight");
    return player.world.Get<March>(rally->id);
}

const ActionCounter rallying(TaskKindId::FightInRally);

class RallyMarch : public MarchKind {
public:
    RallyMarch() : MarchKind("Rally", Msg::MarchType::Battle, Rally) {}

    // `rallyTime` is also the choice of the wait, counted from 1, so 0 is free to mean an attack
    // without a rally.
    bool Fits(const Msg::C2SWorldMarch& request, const MapNode&) const override { return request.rallyTime != 0; }

    void Prepare(Player& player, const Msg::C2SWorldMarch& request, March& march) const override {
        RequireFitToRally(player);
        // Looks at the flag alone, whatever the state of the other march. The new march gets its
        // own flag only afterwards, so it can't be taken for the other rally.
        Require(std::ranges::none_of(March::AllOf(player), &March::isRally), "ErrorCode_LeadsRally");
        march.isRally = true;
        march.wait = WaitOfChoice(march.target, request.rallyTime);
        PrepareAttack(player, march);
    }

    // Adapts the rally's travel time to its slowest soldiers. Sends home members who are still on their way to the
    // rally, and those whose records can't be read.
    void Depart(Player& owner, March& rally) const override {
        World& world = owner.world;
        // Reads the target afresh, because it may have changed while the rally waited. The check
        // comes before the loop, so a refusal leaves the members as they were.
        const MapNode target = Atlas(world).At(rally.to).value();
        NodeKind::Of(target).CheckAttack(owner, target, /*isRally=*/true);
        const int ownSpeed = MarchRules::SlowestSpeed(rally.Soldiers());
        // Starts with the leader's own speed, so faster members can't shorten the trip.
        int slowest = ownSpeed;
        for (const March* seen : MembersOf(world, rally)) {
            March& member = world.Get<March>(seen->id);
            // Becomes true only as the last step of the attempt. A member that is still
            // travelling, or whose attempt fails halfway, therefore counts as left behind.
            bool comesAlong = false;
            if (!member.IsOutbound())
                world.Attempt(member.owner, [&] {
                    // This is the member's own time for the target, reckoned from its own troops.
                    // The rally's common time is set after the loop.
                    member.way = SecondsWithTroops(world, member, target.tile, target.type);
                    comesAlong = true;
                });
            if (comesAlong) {
                slowest = std::min(slowest, MarchRules::SlowestSpeed(member.Soldiers()));
            } else {
                MailTooLateForRally(world, rally, member.owner);
                GoHome(world, member);
            }
        }
        // A trip of 600 seconds at the leader's speed of 10 takes 600 * 10 / 5 = 1200 seconds if
        // the slowest member has speed 5. The product is computed in 64 bits so that it can't
        // overflow, and the lower limit of 1 prevents a division by zero.
        rally.way = static_cast<int32_t>(int64_t{rally.way} * ownSpeed / std::max(1, slowest));
    }

    // Members have records of their own, so a change to the rally has to be carried over to each
    // of them.
    void Changed(World& world, const March& rally) const override {
        for (const March* member : MembersOf(world, rally)) Follow(world, world.Get<March>(member->id), rally);
    }

    // Complements `RallyLedBy`, which demands `IsThreat`: as long as that holds, the leader has to
    // disband the rally instead of recalling the march.
    void Recall(Player&, const March& rally) const override { Require(!rally.IsThreat(), "ErrorCode_InRally"); }

    void TurnRound(World& world, March& rally) const override {
        // `MembersOf` returns a separate list, so members can lose their `captain` during the loop
        // without upsetting it.
        for (const March* member : MembersOf(world, rally)) GoHome(world, world.Get<March>(member->id));
    }

    // Attacks the target with all marches of the rally. Members that the place has taken in as guards then leave the
    // rally.
    void Arrive(Player& owner, March& rally, MapNode target) const override {
        World& world = owner.world;
        std::vector<March*> attackers;
        // Collects the marches before the assault, so that the loop below reaches every attacker
        // even if the fight changes who belongs to the rally.
        for (const March* march : WithMembers(world, rally)) attackers.push_back(&world.Get<March>(march->id));
        Assault(owner, target, attackers);
        for (March* march : attackers) {
            Player fighter(world, march->owner);
            // A leader whom nobody joined doesn't get credit for fighting in a rally.
            if (attackers.size() > 1) rallying.Count(fighter);
            // Has to happen before `TurnRound`, which finds members by `captain` and would
            // otherwise send home those who stay as guards.
            if (!march->IsFollowing()) march->captain = 0;
        }
        if (!IsRallyUnderWay(rally)) TurnRound(world, rally);
        // Has to come last: without the flag `MembersOf` returns nothing, and `TurnRound` would
        // leave the remaining members where they are.
        if (rally.state == Msg::MarchState::Occupy) rally.isRally = false;
    }
};

class RallyMemberMarch : public MarchKind {
public:
    RallyMemberMarch() : MarchKind("RallyMember", Msg::MarchType::Union, None) {}

    // The march travels to the leader's city, but what it aims at is the target of the rally.
    MapNode AimOf(World& world, const Msg::C2SWorldMarch& request, const MapNode&) const override {
        return Gathering(world, request).target;
    }

    void Prepare(Player& player, const Msg::C2SWorldMarch& request, March& march) const override {
        World& world = player.world;
        const March& rally = Gathering(world, request);
        RequireFitToRally(player);
        Require(AreAllies(world, player.uid, rally.owner), "ErrorCode_NotInAlliance");
        Require(march.to == rally.from, "ErrorCode_TargetGone");
        auto together = WithMembers(world, rally);
        // The list includes the leader, so this refuses both a second march of the same member and
        // leaders who try to join their own rally.
        Require(std::ranges::count(together, player.uid, &March::owner) == 0, "ErrorCode_AlreadyThere");
        // Counts the newcomer before comparing. With room for 5 marches, a rally of 4 becomes 5
        // and is accepted, while a rally of 5 becomes 6 and is refused.
        together.push_back(&march);
        const NodeKind::Garrison most = RoomInRally(world, rally);
        Require(std::ssize(together) <= most.marches && CountSoldiers(together) <= most.soldiers,
                "ErrorCode_RallyIsFull");
        // From here on `MembersOf` finds the march. Setting this only after the count keeps the
        // newcomer from being counted twice.
        march.captain = rally.id;
        PayStamina(player, march, rally.target);
        if (!MapRules::IsBeast(rally.target.type)) DropShield(player);
    }

    void Arrive(Player& owner, March& march, MapNode) const override {
        const March* rally = owner.world.Peek<March>(march.captain);
        Require(rally, "ErrorCode_TargetGone");
        // Waits until the rally's own end time, so that members who arrive at different moments
        // are all held equally long.
        Halt(owner.world, march, rally->end);
    }

    // Members can still change their minds on the way to the rally, but not once they follow it.
    void Recall(Player&, const March& march) const override { Require(!march.IsFollowing(), "ErrorCode_InRally"); }

    // Lets the member's march leave the rally. If it already travels with the rally, it goes home from the place that
    // the rally has reached.
    void TurnRound(World& world, March& march) const override {
        // Clears the link before the early return, so the march leaves the rally in either case.
        const March* rally = world.Peek<March>(std::exchange(march.captain, 0));
        if (!rally || !march.IsFollowing()) return;
        march.to = rally->Place(world);
        // The type describes the rally's destination, so it is kept only if the rally has got
        // there.
        if (march.to != rally->to) march.toType = 0;
        march.way = SecondsWithTroops(world, march, march.to, march.target.type);
    }

private:
    // Both `AimOf` and `Prepare` go through this check, so a rally that has set out can't be
    // joined.
    static const March& Gathering(World& world, const Msg::C2SWorldMarch& request) {
        const March* rally = FindRally(world, request.rallyId);
        Require(rally && rally->IsWaiting(), "ErrorCode_RallyIsGone");
        return *rally;
    }
};

const RallyMarch rallyMarch;
const RallyMemberMarch rallyMemberMarch;

void SendOutOfRally(World& world, const March& rally, const March& member) {
    MailSentOutOfRally(world, rally, member.owner);
    GoHome(world, world.Get<March>(member.id));
}

}  // namespace

bool IsRallyUnderWay(const March& march) {
    // The flag isn't enough, because `Arrive` clears it only for a march that occupies its target.
    return march.isRally && (march.IsWaiting() || march.IsOutbound() || march.state == Msg::MarchState::Battlle);
}

std::vector<const March*> MembersOf(World& world, const March& rally) {
    if (!rally.isRally) return {};
    // Goes through all marches of the world, so the cost grows with their number, not with the
    // size of the rally.
    auto members = March::All(world);
    std::erase_if(members, [&](const March* march) { return march->captain != rally.id; });
    return members;
}

std::vector<const March*> WithMembers(World& world, const March& march) {
    auto together = MembersOf(world, march);
    // Callers rely on the leader being first: the rally's details overwrite the front entry as the
    // leader's.
    together.insert(together.begin(), &march);
    return together;
}

NodeKind::Garrison RoomInRally(World& world, const March& rally) {
    Player leader(world, rally.owner);
    const Army army = Army::Of(world, rally);
    const int own =
        MarchRules::Size(army.Effect(EffectId::MarchSoldierScore), army.Effect(EffectId::MarchSoldierScoreAdd));
    const int places =
        ServerConfigManager::Instance()->GetAggregationNumber() + City(leader).Effect(EffectId::MaxRallyPlayerCount);
    // If a leader's own march holds 1000 soldiers and there are 5 places, a bot's rally holds
    // 5000. A player's holds 1000 plus the bonus, so a bonus of 3000 gives 4000, however many
    // places there are.
    return {places,
            IsNeighbour(world, leader.uid) ? own * places : own + City(leader).Effect(EffectId::RallySoldierScore)};
}

// Sends members out of a rally if they aren't the leader's allies any more. Called when a player's bonuses (effects)
// change, which also happens when the player leaves an alliance.
static const OnEffects strangersLeaveRallies([](Player& player) {
    World& world = player.world;
    for (const March* own : March::AllOf(player)) {
        // Covers both roles: a member's march leads to the rally it joined, and any other march
        // stands for itself. If that one isn't a rally, it has no members and nothing happens.
        const March* rally = own->captain != 0 ? world.Peek<March>(own->captain) : own;
        if (!rally) continue;
        for (const March* member : MembersOf(world, *rally))
            if (!AreAllies(world, member->owner, rally->owner)) SendOutOfRally(world, *rally, *member);
    }
});

// Returns the details of a rally. Players outside the leader's alliance get an empty response.
static const Handler onRallyDetailGet([](Player& player, const Msg::RallyDetailGet& request) {
    World& world = player.world;
    Msg::S2CRallyDetail detail;
    const March* rally = FindRally(world, request.rallyId);
    if (!rally || !rally->IsThreat() || !AreAllies(world, player.uid, rally->owner)) return detail;
    const auto together = WithMembers(world, *rally);
    // Falls back on the target as the rally remembers it if the map has nothing there now.
    const auto target = DescribeNode(player, Atlas(world).Now(rally->target).value_or(rally->target));
    const NodeKind::Garrison most = RoomInRally(world, *rally);
    detail.rallyInfo = MakeRef(Msg::RallyBaseInfo{.ownerId = rally->Name(),
                                                  .toPoint = target->point,
                                                  .allianceName = target->allianceShortName,
                                                  .toName = target->name,
                                                  .captainName = NameOf(world, rally->owner),
                                                  .captainUid = rally->owner,
                                                  .captainPoint = rally->from.For(player),
                                                  .curCount = static_cast<int32_t>(together.size()),
                                                  .totalCount = most.marches,
                                                  .curSoldier = CountSoldiers(together),
                                                  .totalSolider = most.soldiers,
                                                  .starTime = static_cast<int32_t>(rally->start),
                                                  .endTime = static_cast<int32_t>(rally->end),
                                                  .toCid = target->cid,
                                                  .toType = target->type,
                                                  .toLevel = target->level,
                                                  .State = rally->IsWaiting() ? 0 : 1});
    for (const March* march : together) detail.marchs.push_back(MemberInfoOf(world, *march));
    detail.marchs.front()->state = 0;
    // Clients sort the marches by `endTime`, their arrival at the rally. The time 0 puts the leader first.
    detail.marchs.front()->startTime = detail.marchs.front()->endTime = 0;
    return detail;
});

static const Handler onDisbandedRally([](Player& player, const Msg::DisbandedRally& request) {
    // Checks the rally and its leader before anything is paid.
    March& rally = RallyLedBy(player, request.rallyId);
    const int item = ItemQuickUseManager::Instance()->GetDataByID(QuickUseId::DisbandRally)->GetQuickBuyItem().at(0);
    Bag bag(player);
    // Uses up an item from the bag if there is one, and otherwise charges the price of one.
    bag.Count(item) > 0 ? bag.Take(item, 1) : bag.PayFor(item, 1);
    MailRallyCalledOff(player.world, rally);
    // Members are found by their `captain`, so they are told before the rally turns home and these
    // links may go.
    for (const March* march : WithMembers(player.world, rally))
        player.world.Push(march->owner, Msg::ShowTip{.type = kDisbandedTip});
    GoHome(player.world, rally);
});

static const Handler onRepatriateRally([](Player& player, const Msg::RepatriateRally& request) {
    const March& rally = RallyLedBy(player, request.rallyId);
    const auto members = MembersOf(player.world, rally);
    // A player has at most one march in a rally, so the owner identifies it. The leader isn't in
    // this list and can't be sent out this way.
    const auto member = std::ranges::find(members, request.uid, &March::owner);
    Require(member != members.end(), "ErrorCode_NoMarch");
    SendOutOfRally(player.world, rally, **member);
});

}  // namespace server

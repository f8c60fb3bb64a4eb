// Deposits, and the marches that gather there. Only one march at a time gathers from a deposit; another can drive it
// away. Great deposits are shared by the members of alliances whose land they touch.
#include "gds/CollectPoint.h"
#include "gds/LeagueLand.h"
#include "gds/ServerConfig.h"
#include "rules/DropType.h"
#include "rules/EffectId.h"
#include "rules/ResourcesType.h"
#include "rules/Shares.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Depot.h"
#include "server/alliance/territory/Territory.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Views.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"
#include "server/world/marches/MarchNews.h"

namespace server {

namespace {

constexpr int kSecondsOfHour = 3600;
// Effects (bonuses) that raise the speed of gathering, by kind of cargo: kGathersFaster by a percentage, kGathersMore
// by an amount.
constexpr int kGathersFaster[] = {0, EffectId::MetalCollect, EffectId::EnergyCollect, EffectId::AdamantiumCollect,
                                  EffectId::PsychicCollect},
              kGathersMore[] = {0, EffectId::MetalCollectBaseVal, EffectId::EnergyCollectBaseVal, 0, 0};
constexpr std::string_view kGathering = "Gathering";

const ActionCounter gathering(TaskKindId::Gather);

Ref<Ovren::GDS::CollectPoint> RowOf(const MapNode& deposit) {
    return CollectPointManager::Instance()->GetDataByID(deposit.cid);
}

int CargoOf(const MapNode& deposit) {
    return RowOf(deposit)->GetDropType() == ObjectTypeResource ? RowOf(deposit)->GetDropId() : 0;
}

int SpeedAt(const MapNode& deposit, const Army& army) {
    const int cargo = CargoOf(deposit);
    const int64_t plain = RowOf(deposit)->GetResSpeed() + army.Effect(kGathersMore[cargo]);
    const int faster = army.Effect(EffectId::AllCollect) + army.Effect(kGathersFaster[cargo]);
    return static_cast<int>(std::max<int64_t>(1, plain + plain * faster / kWholeShare));
}

const March* GathererOf(World& world, const MapNode& deposit) {
    return deposit.marches.empty() ? nullptr : world.Peek<March>(deposit.marches.front());
}

void RequireShipFor(Player& player, const MapNode& deposit) {
    Require(City(player).ShipLevel() >= RowOf(deposit)->GetUnlockLevel(), "ErrorCode_LevelTooLow");
}

int64_t LeftToGather(World& world, const March& march, const MapNode& deposit) {
    return std::clamp<int64_t>(Army::Of(world, march).Load() - march.Carried(), 0, deposit.stock);
}

int64_t WorkedSinceStock(World& world, const March& march, const MapNode& deposit) {
    const int64_t worked = (world.Now() - march.gatheredUntil) * march.gathersInHour / kSecondsOfHour;
    return std::min(worked, LeftToGather(world, march, deposit));
}

// Moves what has been gathered until now from the deposit to the march. If the map lacks the deposit, because it was
// restored from an older copy, puts the deposit back.
MapNode TakeStock(World& world, March& march) {
    MapNode deposit = Atlas(world).At(march.to).value_or(march.target);
    const int64_t amount = WorkedSinceStock(world, march, deposit);
    march.gatheredUntil = world.Now();
    march.cargo[CargoOf(deposit)] += amount;
    deposit.stock -= amount;
    Atlas(world).Put(deposit);
    return deposit;
}

// Starts gathering. If the march is gathering already, computes its speed and end anew from its present troops and
// effects.
void Gather(World& world, March& march) {
    const MapNode deposit = Atlas(world).At(march.to).value();
    march.kind = kGathering;
    march.type = Msg::MarchType::Collect;
    march.showType = MarchRules::ShowTypeOf(march.type, deposit.type, deposit.cid, false);
    march.gathersInHour = SpeedAt(deposit, Army::Of(world, march));
    march.gatheredUntil = world.Now();
    const int64_t work = LeftToGather(world, march, deposit) * kSecondsOfHour;
    Stay(world, march, world.Now() + (work + march.gathersInHour - 1) / march.gathersInHour);
}

// ---- On the land of alliances

bool IsOnOwnLand(World& world, int64_t uid, const MapNode& deposit) {
    return std::ranges::count(Territory::OwnersOf(world, deposit), AllianceIdOf(world, uid)) > 0;
}

// Returns the alliance that gets the tax of a march at this deposit: the gatherer's own if it holds some of the land,
// otherwise any that does. 0 means none.
int64_t LandlordOf(World& world, int64_t uid, const MapNode& deposit) {
    if (IsOnOwnLand(world, uid, deposit)) return AllianceIdOf(world, uid);
    const auto owners = Territory::OwnersOf(world, deposit);
    return owners.empty() ? 0 : owners.front();
}

void DetailLand(Player& viewer, const MapNode& deposit, Msg::S2CWorldGetDetail& detail) {
    for (const int64_t owner : Territory::OwnersOf(viewer.world, deposit)) {
        detail.allianceids.push_back(owner);
        detail.allianceShortName.push_back(Alliance(viewer.world, owner).Get().tag);
    }
    if (const int64_t landlord = LandlordOf(viewer.world, viewer.uid, deposit))
        detail.tax = TaxRateOf(viewer.world, landlord);
}

// Takes the tax for gathering on an alliance's land. Members of that alliance pay it, too, but also find items: one for
// each interval of gathering, up to a limit. The table LeagueLand has both numbers.
void SettleWithLandlord(Player& gatherer, March& march, const MapNode& deposit) {
    World& world = gatherer.world;
    const int64_t landlord = LandlordOf(world, gatherer.uid, deposit);
    const auto tier = LandTierOf(world, landlord);
    if (landlord == 0 || !tier) return;
    const int cargo = CargoOf(deposit);
    if (landlord == AllianceIdOf(world, gatherer.uid)) {
        const int64_t worked = march.cargo[cargo] * kSecondsOfHour / march.gathersInHour;
        march.finds = static_cast<int32_t>(
            std::min<int64_t>(worked / std::max(1, tier->GetIntervalTime()), tier->GetAwardMaxNum()));
    }
    march.tax = march.cargo[cargo] * TaxRateOf(world, landlord) / kWholeShare;
    march.cargo[cargo] -= march.tax;
    PayTax(gatherer, landlord, cargo == 0 ? ResourcesType::Money : cargo, march.tax);
}

OrderedMap<int32_t, int32_t> DrawFinds(Player& finder, int count) {
    OrderedMap<int32_t, int32_t> items;
    const auto tier = LandTierOf(finder.world, AllianceIdOf(finder.world, finder.uid));
    for (int find = 0; tier && find < count; ++find) {
        const Msg::ItemData found = Bag::Draw(tier->GetAwardDropGroupId());
        AddTo(items, found.id, found.count);
    }
    return items;
}

// ---- Great deposits are never gone: an empty one fills again

const Timer greatDepositFills("GreatDepositFills", [](World& world, int64_t key) {
    auto deposit = Atlas(world).At({static_cast<int32_t>(key / kMapSize), static_cast<int32_t>(key % kMapSize)});
    if (!deposit || deposit->type != MapRules::SuperDeposit) return;
    deposit->stock = RowOf(*deposit)->GetResNum();
    deposit->until = 0;
    Atlas(world).Put(*deposit);
});

void LeaveGreatDeposit(World& world, const March& leaving) {
    const std::vector<int64_t> gatherers = Atlas(world).At(leaving.to)->marches;
    for (const int64_t id : gatherers) TakeStock(world, world.Get<March>(id));
    for (const int64_t id : gatherers)
        if (id != leaving.id)
            // The other marches share what the leaving one has left. So each gets a new speed of gathering, and a new
            // time at which it will be done.
            Gather(world, world.Get<March>(id));
    MapNode deposit = Atlas(world).At(leaving.to).value();
    if (deposit.stock > 0 || deposit.until != 0) return;
    deposit.until = world.Now() + RowOf(deposit)->GetRecoveryTime();
    Atlas(world).Put(deposit);
    greatDepositFills.Start(world, deposit.tile.x * kMapSize + deposit.tile.y, deposit.until);
}

void RequirePlaceAt(Player& player, const March& march, const MapNode& deposit) {
    if (deposit.type == MapRules::Deposit) return Require(deposit.marches.empty(), "ErrorCode_PlaceTaken");
    Require(IsOnOwnLand(player.world, player.uid, deposit), "ErrorCode_NotOwnLand");
    Require(deposit.stock > 0, "ErrorCode_TooEarly");
    Require(std::ssize(deposit.marches) < RowOf(deposit)->GetUserNum(), "ErrorCode_PlaceTaken");
    for (const March* other : March::AllOf(player))
        Require(other->id == march.id || other->to != deposit.tile, "ErrorCode_AlreadyThere");
}

void SendStrangersHome(World& world, const std::vector<const March*>& marches) {
    for (const March* march : marches)
        if (march->target.type == MapRules::SuperDeposit && march->state == Msg::MarchState::Occupy &&
            !IsOnOwnLand(world, march->owner, march->target))
            GoHome(world, world.Get<March>(march->id));
}

// ---- Kinds of deposits

class GatheringMarch : public MarchKind {
public:
    GatheringMarch() : MarchKind(std::string(kGathering), Msg::MarchType::Collect, None) {}

    bool Fits(const Msg::C2SWorldMarch&, const MapNode& target) const override {
        return target.type == MapRules::Deposit || target.type == MapRules::SuperDeposit;
    }

    void Prepare(Player& player, const Msg::C2SWorldMarch&, March& march) const override {
        RequireShipFor(player, march.target);
        RequirePlaceAt(player, march, Atlas(player.world).At(march.to).value());
        if (march.target.owner == player.uid) march.way = ServerConfigManager::Instance()->GetGuideMarchingTime();
    }

    // Begins to gather. Refuses if another march has taken the deposit first: a march that was sent to gather doesn't
    // attack.
    void Arrive(Player& owner, March& march, MapNode deposit) const override {
        RequirePlaceAt(owner, march, deposit);
        Gather(owner.world, march);
    }

    void Leave(Player& owner, March& march) const override {
        if (march.target.type == MapRules::SuperDeposit) {
            LeaveGreatDeposit(owner.world, march);
            return SettleWithLandlord(owner, march, march.target);
        }
        const MapNode deposit = TakeStock(owner.world, march);
        SettleWithLandlord(owner, march, march.target);
        if (deposit.stock <= 0) Atlas(owner.world).Remove(deposit);
    }

    void Unload(Player& owner, const March& march) const override {
        const int64_t amount = march.Carried();
        if (amount == 0) return;
        gathering.Count(owner, amount, CargoOf(march.target));
        CountForAlliance(owner, TaskKindId::Gather, static_cast<int>(std::min<int64_t>(amount, INT32_MAX)));
        const Msg::CollectionReport report{.PointId = march.target.cid,
                                           .X = march.target.tile.x,
                                           .Y = march.target.tile.y,
                                           .GainCount = amount,
                                           .items = DrawFinds(owner, march.finds),
                                           .Tax = march.tax};
        Bag(owner).Give(report.items);
        OnReport::Send(owner.world, owner.uid, {Report::Gathered, NewReportId(owner.world), march.target, 0, report});
    }
};

class Deposits : public NodeKind {
public:
    Deposits() : NodeKind({MapRules::Deposit}) {}

    int64_t HolderOf(World& world, const MapNode& deposit) const override {
        const March* gatherer = GathererOf(world, deposit);
        return gatherer ? gatherer->owner : 0;
    }

    void Detail(Player& viewer, const MapNode& deposit, Msg::S2CWorldGetDetail& detail) const override {
        World& world = viewer.world;
        detail.remainResource = deposit.stock;
        DetailLand(viewer, deposit, detail);
        const March* gatherer = GathererOf(world, deposit);
        if (!gatherer) {
            const int showType = MarchRules::ShowTypeOf(Msg::MarchType::Collect, deposit.type, deposit.cid, false);
            detail.collectSpeed = SpeedAt(deposit, Army::Raise(viewer, {}, {}, false, showType));
            return;
        }
        detail.ownerUid = NameOf(world, gatherer->owner);
        detail.collectSpeed = gatherer->gathersInHour;
        detail.collectTime = gatherer->gatheredUntil;
        if (gatherer->owner != viewer.uid) return;
        const Army army = Army::Of(world, *gatherer);
        detail.marchId = gatherer->Name();
        detail.startTime = gatherer->start;
        detail.power = static_cast<int32_t>(army.Power());
        detail.collectResource = gatherer->Carried();
        detail.canCollectResource = gatherer->Carried() + LeftToGather(world, *gatherer, deposit);
    }

    std::vector<Army> Defenders(World& world, const MapNode& deposit) const override {
        const March* gatherer = GathererOf(world, deposit);
        return gatherer ? std::vector{Army::Of(world, *gatherer)} : std::vector<Army>();
    }

    void CheckAttack(Player& attacker, const MapNode& deposit, bool isRally) const override {
        Require(!isRally, "ErrorCode_NotOpen");
        RequireShipFor(attacker, deposit);
        CheckScouting(attacker, deposit);
    }

    void Attacked(World& world, MapNode deposit, const std::vector<March*>& attackers) const override {
        March& attacker = *attackers.front();
        if (deposit.marches.empty()) return Gather(world, attacker);
        March& gatherer = world.Get<March>(deposit.marches.front());
        const Battle battle(world, TakeStock(world, gatherer), attackers, {.attackersDie = 0.2, .defendersDie = 0.2});
        battle.Announce();
        if (!battle.Outcome().isWon) return Gather(world, gatherer);
        gatherer.hasLost = true;
        // If the deposit is on an alliance's land, GoHome also gives that alliance its share of the gathered resources.
        GoHome(world, gatherer);
        if (!Atlas(world).Now(deposit)) return;
        MailDepositLost(world, gatherer);
        Gather(world, attacker);
    }

    void CheckScouting(Player& scout, const MapNode& deposit) const override {
        Require(!AreAllies(scout.world, scout.uid, HolderOf(scout.world, deposit)), "ErrorCode_TargetIsFriend");
    }

    void Scouted(World& world, const MapNode& deposit, Msg::SpyReport& report) const override {
        report.RobotRSS.assign(March::kCargoKinds, "0");
        report.RobotRSS[CargoOf(deposit)] = std::to_string(deposit.stock);
        report.CollectLeft = deposit.stock;
        if (const March* gatherer = GathererOf(world, deposit)) report.CollectStock = gatherer->Carried();
    }
};

class GreatDeposits : public NodeKind {
public:
    GreatDeposits() : NodeKind({MapRules::SuperDeposit}) {}

    void Describe(Player& viewer, const MapNode& deposit, Msg::WorldNodeData& seen) const override {
        // Values of `collectFlag`, by who gathers from the deposit: other players, allies, or the viewer.
        enum { kOthers = 1, kAllies = 2, kOwn = 3 };
        static constexpr int kOfOwnAlliance = 4;  // value of `state`: the deposit lies on land of the viewer's alliance
        World& world = viewer.world;
        seen.rssExhaustion = deposit.stock == 0;
        seen.timeLeft = static_cast<int32_t>(deposit.until);
        for (const int64_t id : deposit.marches) {
            const int64_t uid = world.Peek<March>(id)->owner;
            const int flag = uid == viewer.uid ? kOwn : AreAllies(world, uid, viewer.uid) ? kAllies : kOthers;
            seen.collectFlag = std::max(seen.collectFlag, flag);
        }
        seen.allianceId = LandlordOf(world, viewer.uid, deposit);
        if (seen.allianceId != 0) seen.allianceShortName = Alliance(world, seen.allianceId).Get().tag;
        if (IsOnOwnLand(world, viewer.uid, deposit)) seen.state = kOfOwnAlliance;
    }

    // The client computes how much all marches together have gathered: the seconds since `collectTime`, times their
    // total speed in whole units a second. But the marches have arrived at different times. So this function moves
    // `collectTime` back until the client's result is right, and changes the other amounts to match that time. The
    // amount of a march that arrived late may then be below 0.
    static void CountFromCommonStart(Msg::S2CWorldGetDetail& detail, int64_t gathered) {
        const auto eachSecond = [](int inHour) { return inHour / kSecondsOfHour; };
        if (eachSecond(detail.totalCollectSpeed) == 0) return;
        const int64_t seconds = gathered / eachSecond(detail.totalCollectSpeed);
        detail.collectTime -= seconds;
        detail.remainResource += seconds * eachSecond(detail.totalCollectSpeed);
        detail.collectResource -= seconds * eachSecond(detail.collectSpeed);
        for (const auto& march : detail.march) march->collectResource -= seconds * eachSecond(march->collectSpeed);
    }

    void Detail(Player& viewer, const MapNode& deposit, Msg::S2CWorldGetDetail& detail) const override {
        World& world = viewer.world;
        DetailLand(viewer, deposit, detail);
        const int showType = MarchRules::ShowTypeOf(Msg::MarchType::Collect, deposit.type, deposit.cid, false);
        detail.collectSpeed = SpeedAt(deposit, Army::Raise(viewer, {}, {}, false, showType));
        detail.remainResource = deposit.stock;
        detail.collectTime = world.Now();
        detail.collectCD = static_cast<int32_t>(deposit.until);
        int64_t gathered = 0;
        for (const int64_t id : deposit.marches) {
            const March& march = *world.Peek<March>(id);
            const int64_t fresh = std::min(WorkedSinceStock(world, march, deposit), detail.remainResource);
            Msg::SuperCollectMarch seen{.marchBase = MemberInfoOf(world, march),
                                        .allianceid = AllianceIdOf(world, march.owner),
                                        .allinaceShortName = TagOf(world, march.owner)};
            detail.remainResource -= fresh;
            gathered += march.Carried() + fresh;
            detail.totalCollectSpeed += march.gathersInHour;
            if (AreAllies(world, viewer.uid, march.owner)) {
                seen.collectSpeed = march.gathersInHour;
                seen.collectResource = march.Carried() + fresh;
                seen.canCollectResource = march.Carried() + LeftToGather(world, march, deposit);
            }
            if (march.owner == viewer.uid) {
                detail.marchId = march.Name();
                detail.collectSpeed = seen.collectSpeed;
                detail.collectResource = seen.collectResource;
                detail.canCollectResource = seen.canCollectResource;
            }
            detail.march.push_back(MakeRef<Msg::SuperCollectMarch>(std::move(seen)));
        }
        CountFromCommonStart(detail, gathered);
    }
};

const GreatDeposits greatDeposits;
const GatheringMarch gatheringMarch;
const Deposits deposits;

}  // namespace

static const OnLandChanges greatDepositsChangeHands([](World& world, const MapRules::Square& area) {
    SendStrangersHome(world, March::All(world));
    for (const MapNode& node : Atlas(world).In(area))
        if (node.type == MapRules::SuperDeposit) ShowNode(world, node);
});

// Members who leave an alliance stop gathering from its great deposits. Called when a player's bonuses (effects)
// change, which also happens when the player leaves an alliance.
static const OnEffects formerMembersStopGathering([](Player& player) {
    SendStrangersHome(player.world, March::AllOf(player));
});

// If a buff changes the speed of a march that is gathering, the march first gets what it has gathered at the old speed.
static const OnEffects gatheringFollowsEffects([](Player& player) {
    World& world = player.world;
    for (const March* seen : March::AllOf(player)) {
        if (seen->kind != kGathering || seen->state != Msg::MarchState::Occupy) continue;
        if (SpeedAt(seen->target, Army::Of(world, *seen)) == seen->gathersInHour) continue;
        March& march = world.Get<March>(seen->id);
        TakeStock(world, march);
        Gather(world, march);
    }
});

}  // namespace server

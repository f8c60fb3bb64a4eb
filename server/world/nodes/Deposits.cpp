// Deposits, and the marches that gather there. One march has a deposit for itself, until another drives it off.
#include "gds/CollectPoint.h"
#include "gds/ServerConfig.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"

namespace server {

namespace {

constexpr int kSecondsOfHour = 3600, kResourceDrop = 4;
// Effects, by kind of cargo.
constexpr int kGathersFaster[] = {0, 1142, 1141, 1143, 1144}, kGathersMore[] = {0, 1182, 1181, 0, 0};
constexpr std::string_view kGathering = "Gathering";

const Deed gathering(1001);

Ref<Ovren::GDS::CollectPoint> RowOf(const MapNode& deposit) {
    return CollectPointManager::Instance()->GetDataByID(deposit.cid);
}

int CargoOf(const MapNode& deposit) {
    return RowOf(deposit)->GetDropType() == kResourceDrop ? RowOf(deposit)->GetDropId() : 0;
}

int SpeedAt(const MapNode& deposit, const Army& army) {
    const int cargo = CargoOf(deposit);
    const int64_t plain = RowOf(deposit)->GetResSpeed() + army.Effect(kGathersMore[cargo]);
    return static_cast<int>(std::max<int64_t>(1, plain + plain * army.Effect(kGathersFaster[cargo]) / 10000));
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

// Moves what has been gathered by now from the deposit to the march.
MapNode TakeStock(World& world, March& march) {
    MapNode deposit = Atlas(world).At(march.to).value();
    const int64_t worked = (world.Now() - march.gatheredUntil) * march.gathersInHour / kSecondsOfHour;
    const int64_t amount = std::min(worked, LeftToGather(world, march, deposit));
    march.gatheredUntil = world.Now();
    march.cargo[CargoOf(deposit)] += amount;
    deposit.stock -= amount;
    Atlas(world).Put(deposit);
    return deposit;
}

// From now on, with the troops and effects that it has now.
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

class GatheringMarch : public MarchKind {
public:
    GatheringMarch() : MarchKind(std::string(kGathering), None) {}

    bool Fits(const Msg::C2SWorldMarch& request, const MapNode& target) const override {
        return request.type == Msg::MarchType::Collect && target.type == MapRules::Deposit;
    }

    void Prepare(Player& player, const Msg::C2SWorldMarch&, March& march) const override {
        RequireShipFor(player, march.target);
        Require(Atlas(player.world).At(march.to)->marches.empty(), "ErrorCode_PlaceTaken");
        if (march.target.owner == player.uid) march.way = ServerConfigManager::Instance()->GetGuideMarchingTime();
    }

    // Nobody is drawn into a fight that he has not asked for.
    void Arrive(Player& owner, March& march, MapNode deposit) const override {
        Require(deposit.marches.empty(), "ErrorCode_PlaceTaken");
        Gather(owner.world, march);
    }

    void Leave(Player& owner, March& march) const override {
        if (const MapNode deposit = TakeStock(owner.world, march); deposit.stock == 0) {
            Atlas(owner.world).Remove(deposit);
            MailDepositEmpty(owner.world, march);
        }
    }

    void Unload(Player& owner, const March& march) const override {
        const int64_t amount = march.Carried();
        if (amount == 0) return;
        gathering.Count(owner, amount, CargoOf(march.target));
        CountForAlliance(owner, AllianceDeed::Gathering, static_cast<int>(std::min<int64_t>(amount, INT32_MAX)));
        const Msg::CollectionReport report{
            .PointId = march.target.cid, .X = march.target.tile.x, .Y = march.target.tile.y, .GainCount = amount};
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
        MailDepositLost(world, gatherer);
        GoHome(world, gatherer);
        if (Atlas(world).Now(deposit)) Gather(world, attacker);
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

const GatheringMarch gatheringMarch;
const Deposits deposits;

}  // namespace

// A buff counts from the moment at which it begins, until it ends.
static const OnBuilding gatheringFollowsEffects([](Player& player) {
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

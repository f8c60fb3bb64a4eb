// Troops that reinforce an ally's city, an alliance's building or a castle, and stay there until they are sent home.
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/Garrison.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"
#include "server/world/marches/MarchNews.h"

namespace server {

namespace {

// Seconds that reinforcements from a bot stay.
constexpr int kNeighboursGuard = 2 * 3600;

bool IsGuard(const March& march) {
    return march.type == Msg::MarchType::YuanSolider && march.state != Msg::MarchState::Return;
}

// Returns the guard who leads the garrison, which is the first one. Returns nothing for a city, where the owner leads.
const March* CaptainOf(World& world, const MapNode& node) {
    return node.type == MapRules::City || node.marches.empty() ? nullptr : world.Peek<March>(node.marches.front());
}

// Returns the place where the guard stays. Refuses if the player may not command the garrison there.
MapNode PlaceCommandedBy(Player& player, const March* guard) {
    World& world = player.world;
    Require(guard && IsGuard(*guard), "ErrorCode_NoMarch");
    const auto place = Atlas(world).Now(guard->target);
    Require(place.has_value(), "ErrorCode_NoRight");
    const NodeKind& kind = NodeKind::Of(*place);
    const March* captain = CaptainOf(world, *place);
    const bool isOfficer = place->type != MapRules::City && kind.Welcomes(player, *place) &&
                           player.Get<Membership>().position >= Alliance::kOfficer;
    Require(isOfficer || kind.HolderOf(world, *place) == player.uid || (captain && captain->owner == player.uid),
            "ErrorCode_NoRight");
    return *place;
}

const ActionCounter reinforcing(TaskKindId::Reinforce);

class GuardMarch : public MarchKind {
public:
    GuardMarch() : MarchKind("Guard", Msg::MarchType::YuanSolider, Support) {}

    void Prepare(Player& player, const Msg::C2SWorldMarch&, March& march) const override {
        const MapNode target = Atlas(player.world).At(march.to).value();
        const NodeKind& kind = NodeKind::Of(target);
        Require(kind.Welcomes(player, target), "ErrorCode_NotInAlliance");
        auto guards = GuardsOf(player.world, target);
        Require(std::ranges::count(guards, player.uid, &March::owner) == 0, "ErrorCode_AlreadyThere");
        guards.push_back(&march);
        Require(HasRoomFor(player.world, target, guards), "ErrorCode_GarrisonIsFull");
    }

    void Arrive(Player& owner, March& march, MapNode target) const override {
        Require(NodeKind::Of(target).Welcomes(owner, target), "ErrorCode_NotInAlliance");
        auto guards = GuardsOf(owner.world, target);
        std::erase_if(guards, [&](const March* guard) { return guard->IsOutbound() && guard->id != march.id; });
        if (!HasRoomFor(owner.world, target, guards)) return MailGarrisonFull(owner.world, march);
        Stay(owner.world, march, IsNeighbour(owner.world, owner.uid) ? owner.Now() + kNeighboursGuard : 0);
        MailGuardArrived(owner.world, march);
        reinforcing.Count(owner);
    }

    void Recall(Player& owner, const March& march) const override {
        if (!march.IsOutbound()) MailGuardRecalled(owner.world, march);
    }
};

const GuardMarch guardMarch;

const March* NextAttackOn(World& world, const MapNode& node) {
    const March* next = nullptr;
    const int64_t holder = NodeKind::Of(node).HolderOf(world, node);
    for (const March* march : March::All(world))
        if (march->IsThreat() && march->target.IsSameAs(node) && !AreAllies(world, march->owner, holder) &&
            (!next || march->Arrival() < next->Arrival()))
            next = march;
    return next;
}

}  // namespace

std::vector<const March*> GuardsOf(World& world, const MapNode& node) {
    auto guards = March::All(world);
    std::erase_if(guards, [&](const March* march) { return !IsGuard(*march) || !march->target.IsSameAs(node); });
    return guards;
}

bool HasRoomFor(World& world, const MapNode& node, const std::vector<const March*>& guards) {
    const NodeKind::Garrison most = NodeKind::Of(node).GarrisonOf(world, node);
    return std::ssize(guards) <= most.marches && CountSoldiers(guards) <= most.soldiers;
}

// Sends guards home whose host is no ally any more. Called when a player's bonuses (effects) change, which also happens
// when the player leaves an alliance.
static const OnEffects strangersGoHome([](Player& player) {
    World& world = player.world;
    for (const March* march : March::All(world)) {
        if (!IsGuard(*march) || (march->owner != player.uid && march->target.owner != player.uid)) continue;
        Player guest(world, march->owner);
        if (!NodeKind::Of(march->target).Welcomes(guest, march->target)) GoHome(world, world.Get<March>(march->id));
    }
});

static const Handler onGarrisonDetailGet([](Player& player, const Msg::GarrisonDetailGet& request) {
    World& world = player.world;
    const MapTile tile = MapTile::Of(request.point);
    const auto node = Atlas(world).At(tile);
    if (!node) return Msg::S2CGarrisonDetail{};
    const NodeKind& kind = NodeKind::Of(*node);
    const auto place = DescribeNode(player, *node);
    if (place->userId != player.uid && !kind.Welcomes(player, *node)) return Msg::S2CGarrisonDetail{};

    const auto head = MakeRef(Msg::RallyBaseInfo{.toPoint = tile.For(player)});
    Msg::S2CGarrisonDetail detail{.rallyInfo = head};
    head->allianceName = place->allianceShortName;
    head->toName = head->captainName = place->name;
    head->captainUid = place->userId;
    head->captainPoint = place->point;
    head->toCid = place->cid;
    head->toType = place->type;
    head->toLevel = place->level;
    if (node->type != MapRules::City) {
        const March* captain = CaptainOf(world, *node);
        head->ownerId = captain ? captain->Name() : "";
        head->captainUid = captain ? captain->owner : 0;
        head->captainName = NameOf(world, head->captainUid);
    }
    const auto guards = GuardsOf(world, *node);
    for (const March* guard : guards) detail.marchs.push_back(MemberInfoOf(world, *guard));
    head->curCount = static_cast<int32_t>(guards.size());
    head->curSoldier = CountSoldiers(guards);
    head->totalCount = kind.GarrisonOf(world, *node).marches;
    head->totalSolider = kind.GarrisonOf(world, *node).soldiers;
    if (const March* attack = NextAttackOn(world, *node)) {
        head->starTime = static_cast<int32_t>(attack->start);
        head->endTime = static_cast<int32_t>(attack->end);
        head->State = attack->IsWaiting() ? 0 : 1;
    }
    return detail;
});

static const Handler onRepatriateGarrison([](Player& player, const Msg::RepatriateGarrison& request) {
    const March* guard = March::Find(player.world, request.id);
    PlaceCommandedBy(player, guard);
    MailGuardSentHome(player.world, *guard);
    GoHome(player.world, player.world.Get<March>(guard->id));
});

// Makes the march that the request names the leader of its garrison. If this march leads already, the next one becomes
// the leader.
static const Handler onGarrisonChangeCaptain([](Player& player, const Msg::GarrisonChangeCaptain& request) {
    const March* guard = March::Find(player.world, request.id);
    MapNode place = PlaceCommandedBy(player, guard);
    const auto named = std::ranges::find(place.marches, guard->id);
    Require(place.type != MapRules::City && named != place.marches.end(), "ErrorCode_NotOpen");
    std::ranges::rotate(place.marches, named == place.marches.begin() ? named + 1 : named);
    Atlas(player.world).Put(place);
});

}  // namespace server

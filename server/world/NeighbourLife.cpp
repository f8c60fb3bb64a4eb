// What neighbours do on the map. They send their marches by the same rules as everybody, and only where somebody will
// notice: to work while a player looks at the map, and now and then to a player who has been out there.
#include "server/world/NeighbourLife.h"

#include "engine/Dice.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Views.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

using Type = Msg::MarchType;

constexpr int kBetweenErrands = 40, kFirstVisit = 3 * 3600, kBetweenVisits = 8 * 3600, kAfterScouts = 20 * 60;
constexpr int kErrandsAtFirst = 4, kMostErrands = 24;
constexpr int kNearby = 25, kErrandReach = 18, kLeftToPlayers = 10, kVisitorsFrom = 70;  // tiles
constexpr int kGatherers = 150, kGiftShare = 10;

struct NeighbourPeace {
    BOUND_RECORD(NeighbourPeace)
};
BIND(NeighbourPeace)

enum Visit { kGift, kScouts, kRaid, kVisits };

struct Visits {
    int32_t count = 0;
    int64_t scout = 0;  // who has looked, and comes next
    BOUND_RECORD(Visits)
};
BIND(Visits, count, scout)

bool IsQuiet(World& world) { return world.Has<NeighbourPeace>(0); }

// Those whose marches are all at home, in no order.
std::vector<int64_t> IdleAround(World& world, MapTile tile, int reach) {
    std::vector<int64_t> idle;
    for (const MapNode& node : Atlas(world).BuiltIn(tile.Around(reach)))
        if (Player owner(world, node.owner);
            node.type == MapRules::City && IsNeighbour(world, owner.uid) && March::AllOf(owner).empty())
            idle.push_back(owner.uid);
    std::ranges::shuffle(idle, Dice::Source());
    return idle;
}

// Up to so many, after his wounded have got well.
Ref<Msg::SoldierData> Muster(Player& neighbour, int most) {
    auto& soldiers = neighbour.Get<Msg::SoldierList>();
    if (!soldiers.WoundedSoldiers.empty()) AddTroops(neighbour, std::exchange(soldiers.WoundedSoldiers, {}));
    most = std::min(most, City(neighbour).Effect(MarchRules::kSizeEffect));
    auto chosen = MakeRef<Msg::SoldierData>();
    for (const auto& [kind, count] : soldiers.soldiers) {
        if (most < 1) break;
        chosen->troops.push_back(MakeRef<Msg::Troop>(Msg::Troop{.troopId = kind, .count = std::min(count, most)}));
        most -= count;
    }
    return chosen;
}

// Nothing when the rules do not let him.
March* TrySending(Player neighbour, Type type, MapTile to, int soldiers, std::vector<int64_t> goods = {}) {
    try {
        return &Dispatch(neighbour, {.point = MakeRef<Msg::WPoint>(to.Point()),
                                     .type = type,
                                     .soldiers = Muster(neighbour, soldiers),
                                     .resources = std::move(goods)});
    } catch (const Refusal&) {
        return nullptr;
    }
}

// ---- Errands

// What lies at a player's door is his.
std::optional<MapNode> FindWork(World& world, int64_t neighbour) {
    const MapTile home = HomeOf(world, neighbour);
    auto cities = Atlas(world).BuiltIn(home.Around(kErrandReach + kLeftToPlayers));
    std::erase_if(cities,
                  [&](const MapNode& node) { return node.type != MapRules::City || IsNeighbour(world, node.owner); });
    auto nodes = Atlas(world).In(home.Around(kErrandReach));
    std::ranges::shuffle(nodes, Dice::Source());
    for (const MapNode& node : nodes) {
        if (!node.isWild || (node.type != MapRules::Monster && node.type != MapRules::Deposit)) continue;
        const auto isAtDoor = [&](const MapNode& city) { return city.tile.DistanceTo(node.tile) <= kLeftToPlayers; };
        if (std::ranges::none_of(cities, isAtDoor) && !IsSoughtAfter(world, node)) return node;
    }
    return std::nullopt;
}

void RunErrands(World& world, MapTile near, int count) {
    if (IsQuiet(world) || std::ssize(March::All(world)) >= kMostErrands) return;
    for (const int64_t uid : IdleAround(world, near, kNearby) | std::views::take(count)) {
        const auto work = FindWork(world, uid);
        if (!work) continue;
        const bool isHunt = work->type == MapRules::Monster;
        TrySending({world, uid}, isHunt ? Type::Battle : Type::Collect, work->tile, isHunt ? INT32_MAX : kGatherers);
    }
}

const Timer errands("NeighboursWork", [](Player& player, int64_t) {
    const MapView* view = MapView::Of(player);
    if (!view) return;
    errands.Start(player, 0, player.Now() + kBetweenErrands);
    RunErrands(player.world, {(view->far.left + view->far.right) / 2, (view->far.bottom + view->far.top) / 2}, 1);
});

// ---- Visits

// The first of those around him, of his alliance or not, for whom it works.
int64_t AnyWho(Player& player, bool isAlly, const std::function<bool(Player neighbour)>& tries) {
    World& world = player.world;
    for (const int64_t uid : IdleAround(world, HomeOf(world, player.uid), kVisitorsFrom))
        if (AreAllies(world, uid, player.uid) == isAlly && tries({world, uid})) return uid;
    return 0;
}

void BringGift(Player& player) {
    AnyWho(player, /*isAlly=*/true, [&](Player ally) {
        std::vector<int64_t> goods = City(ally).Purse().resources;
        for (int64_t& amount : goods) amount /= kGiftShare;
        return TrySending(ally, Type::Transport, HomeOf(player.world, player.uid), 0, goods) != nullptr;
    });
}

// About as many as are at home. An ally who can be there in time comes to help.
void Raid(Player& player, int64_t raider) {
    const MapTile home = HomeOf(player.world, player.uid);
    const int soldiers = std::max(1, Army::AtHome(player).Count()) * Dice::Roll(70, 130) / 100;
    if (!TrySending({player.world, raider}, Type::Battle, home, soldiers + 1)) return;
    const MapNode city = Atlas(player.world).At(home).value();
    const int room = NodeKind::Of(city).GarrisonOf(player.world, city).soldiers;
    const float way = HomeOf(player.world, raider).DistanceTo(home);
    AnyWho(player, /*isAlly=*/true, [&](Player ally) {
        return HomeOf(player.world, ally.uid).DistanceTo(home) < way &&
               TrySending(ally, Type::YuanSolider, home, std::min(room, soldiers / 2 + 1));
    });
}

// They go on only for a day after he was last there.
const Timer visits("NeighboursVisit", [](Player& player, int64_t) {
    if (IsQuiet(player.world)) return;
    if (!player.IsOnline() && LastSeen(player.world, player.uid) + kDay < player.Now()) return;
    auto& state = player.Get<Visits>();
    const int visit = state.count++ % kVisits;
    if (visit == kGift) BringGift(player);
    if (visit == kScouts)
        state.scout = AnyWho(player, /*isAlly=*/false, [&](Player stranger) {
            return TrySending(stranger, Type::Scout, HomeOf(player.world, player.uid), 0) != nullptr;
        });
    if (visit == kRaid && state.scout != 0) Raid(player, std::exchange(state.scout, 0));
    visits.Start(player, 0, player.Now() + (visit == kScouts ? kAfterScouts : kBetweenVisits));
});

}  // namespace

void QuietenNeighbours(World& world) { world.Get<NeighbourPeace>(0); }

static const OnMapOpened neighboursWake([](Player& player) {
    if (!visits.End(player, 0)) visits.Start(player, 0, player.Now() + kFirstVisit);
    if (errands.End(player, 0)) return;
    errands.Start(player, 0, player.Now() + kBetweenErrands);
    RunErrands(player.world, HomeOf(player.world, player.uid), kErrandsAtFirst);
});

}  // namespace server

// Sends the marches of bots. Bots are players that the server itself plays; the code calls them neighbours. Their
// marches follow the same rules as those of real players. In the wars for castles, bots march even if no real player
// sees it. Otherwise they march only if one can see it: to monsters and deposits while a player looks at the map, to
// rallies of a player's alliance, and now and then to a player's city.
#include "server/world/NeighbourLife.h"

#include "engine/Dice.h"
#include "gds/Boss.h"
#include "rules/ChatType.h"
#include "rules/EffectId.h"
#include "rules/TroopPrice.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Views.h"
#include "server/world/map/Wilds.h"
#include "server/world/marches/Garrison.h"
#include "server/world/marches/Rally.h"

namespace server {

namespace {

using Type = Msg::MarchType;

constexpr int kErrandInterval = 40, kFirstVisit = 3 * 3600, kVisitInterval = 8 * 3600, kAfterScouts = 20 * 60;
constexpr int kFirstGift = 90;  // seconds after joining an alliance; later than bots join a new one
constexpr int kErrandsAtFirst = 4, kMaxErrands = 24;
// Distances in tiles. kNearby: from a place to the bots that send marches there. kErrandReach: from a bot's city to the
// targets of its marches. kLeftToPlayers: around players' cities, where bots take no targets. kVisitorsFrom: from a
// player's city to the bots that send gifts, scouts or raids.
constexpr int kNearby = 25, kErrandReach = 18, kLeftToPlayers = 10, kVisitorsFrom = 70;
constexpr int kJoinerInterval = 8;
constexpr int kLongestWay = 90;  // seconds; players shouldn't have to wait for a bot that comes to help them
constexpr int kGatherers = 150, kGiftShare = 10;

struct NeighbourPeace {
    BOUND_RECORD(NeighbourPeace)
};
BIND(NeighbourPeace)

enum Visit { kGift, kScouts, kRaid, kVisits };

struct Visits {
    int32_t count = 0;
    int64_t scout = 0;   // uid of the bot that has last scouted the player and will raid the player next; 0 means none
    int64_t goods = 0;   // when the player last got resources after asking for some
    int64_t caller = 0;  // uid of the bot that has last called a rally for the player
    int64_t rally = 0;   // when a bot last called a rally because the player had asked for company
    bool isKnown = false;  // whether a bot nearby has said that it has seen the player's march
    BOUND_RECORD(Visits)
};
BIND(Visits, count, scout, goods, caller, rally, isKnown)

bool IsQuiet(World& world) { return world.Has<NeighbourPeace>(0); }

// Returns the bots around the tile whose marches are all at home, in random order.
std::vector<int64_t> IdleAround(World& world, MapTile tile, int reach) {
    std::vector<int64_t> idle;
    for (const MapNode& node : Atlas(world).BuiltIn(tile.Around(reach)))
        if (Player owner(world, node.owner);
            node.type == MapRules::City && IsNeighbour(world, owner.uid) && March::AllOf(owner).empty())
            idle.push_back(owner.uid);
    std::ranges::shuffle(idle, Dice::Source());
    return idle;
}

// Chooses up to `most` of a bot's soldiers for a march; they stay in the city until `Dispatch`. First heals the bot's
// wounded soldiers.
Ref<Msg::SoldierData> Muster(Player& neighbour, int most) {
    auto& soldiers = neighbour.Get<Msg::SoldierList>();
    if (!soldiers.WoundedSoldiers.empty()) AddTroops(neighbour, std::exchange(soldiers.WoundedSoldiers, {}));
    most = std::min(most, City(neighbour).Effect(EffectId::MarchSoldierScore));
    auto chosen = MakeRef<Msg::SoldierData>();
    for (const auto& [kind, count] : soldiers.soldiers) {
        if (most < 1) break;
        chosen->troops.push_back(MakeRef(Msg::Troop{.troopId = kind, .count = std::min(count, most)}));
        most -= count;
    }
    return chosen;
}

// Sends a bot's march with up to `soldiers` soldiers. Returns null if the rules don't allow the march.
March* TrySending(Player neighbour, Msg::C2SWorldMarch order, MapTile to, int soldiers) {
    order.point = MakeRef<Msg::WPoint>(to.Point());
    order.soldiers = Muster(neighbour, soldiers);
    try {
        return &Dispatch(neighbour, order);
    } catch (const Refusal&) {
        return nullptr;
    }
}

March* TrySending(Player neighbour, Type type, MapTile to, int soldiers, std::vector<int64_t> goods = {}) {
    return TrySending(neighbour, {.type = type, .resources = std::move(goods)}, to, soldiers);
}

// Speeds a march up until it arrives at this time or earlier.
void HurryUp(World& world, March& march, int64_t latest) {
    while (march.end > latest && march.end > world.Now()) SpeedUpMarch(world, march, 50);
}

// ---- Marches of bots to deposits and monsters

// Returns a target for a bot's march: a monster or a deposit near the bot's city at which no other march is aimed.
// Leaves targets near a player's city to the player.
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
    // While kMaxErrands marches are out, bots send no new ones to monsters and deposits. Reinforcements aren't counted:
    // they can stay at a castle for days, and would hold the other marches up all that time.
    const auto isOnErrand = [](const March* march) { return march->type != Type::YuanSolider; };
    if (IsQuiet(world) || std::ranges::count_if(March::All(world), isOnErrand) >= kMaxErrands) return;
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
    errands.Start(player, 0, player.Now() + kErrandInterval);
    RunErrands(player.world, {(view->far.left + view->far.right) / 2, (view->far.bottom + view->far.top) / 2}, 1);
});

// ---- Gifts and raids for the player

// Calls `tries` for the bots near the player, one after the other, until it returns true. Returns the uid of the last
// bot, or 0 if `tries` never returned true. Skips bots that have a march out. If `isAlly` is true, takes only the
// player's allies, otherwise only strangers. On every second visit the companion comes first, on the others any ally,
// so that the player gets to know them all.
int64_t AnyWho(Player& player, bool isAlly, const std::function<bool(Player neighbour)>& tries) {
    World& world = player.world;
    auto around = IdleAround(world, HomeOf(world, player.uid), kVisitorsFrom);
    if (isAlly && player.Read<Visits>().count % 2 != 0) PutCompanionFirst(world, player.uid, around);
    for (const int64_t uid : around)
        if (AreAllies(world, uid, player.uid) == isAlly && tries({world, uid})) return uid;
    return 0;
}

// Returns whether a bot of the player's alliance has sent resources.
bool BringGift(Player& player) {
    const bool isArabic = IsArabic(player.Read<Msg::PlayerInfo>().Langue);
    const auto words = [&](const std::string& voice) {
        return PhrasesFor(kGetsGift, NameOf(player.world, player.uid), isArabic, /*isForSeveral=*/false, voice);
    };
    const auto send = [&](Player ally) {
        std::vector<int64_t> goods = City(ally).Resources().resources;
        for (int64_t& amount : goods) amount /= kGiftShare;
        March* sent = TrySending(ally, Type::Transport, HomeOf(player.world, player.uid), 0, goods);
        if (!sent) return false;
        HurryUp(player.world, *sent, player.Now() + kLongestWay);
        SayToAllies(player.world, ally.uid, words);
        return true;
    };
    return AnyWho(player, /*isAlly=*/true, send) != 0;
}

// Returns how many soldiers a bot sends on a raid. Together they have about the power of all soldiers of the player, at
// home and on marches.
int RaidersFor(Player& player, int64_t raider) {
    const auto& his = player.Get<Msg::SoldierList>();
    const Troops theirs = player.world.Get<Msg::SoldierList>(raider).soldiers;
    int64_t count = 0;
    for (const auto& [kind, some] : theirs) count += some;
    const int64_t power = TroopPower(his.soldiers) + TroopPower(his.marchSoldiers);
    return 1 + static_cast<int>(power * count / std::max<int64_t>(1, TroopPower(theirs)) * Dice::Roll(70, 130) / 100);
}

// Sends a raid against the player. If a bot from the player's alliance lives nearer to the player than the raider, it
// sends soldiers to help.
void Raid(Player& player, int64_t raider) {
    const MapTile home = HomeOf(player.world, player.uid);
    const int soldiers = RaidersFor(player, raider);
    if (!TrySending({player.world, raider}, Type::Battle, home, soldiers)) return;
    const MapNode city = Atlas(player.world).At(home).value();
    const int room = NodeKind::Of(city).GarrisonOf(player.world, city).soldiers;
    const float way = HomeOf(player.world, raider).DistanceTo(home);
    AnyWho(player, /*isAlly=*/true, [&](Player ally) {
        return HomeOf(player.world, ally.uid).DistanceTo(home) < way &&
               TrySending(ally, Type::YuanSolider, home, std::min(room, soldiers / 2 + 1));
    });
}

// Sends the player the next visit from bots: a gift, scouts or a raid. The first scouts only look around, so that no
// newcomer is raided in the first night. The visits end if the player hasn't been in the game for a day.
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
    if (visit == kRaid && state.scout != 0 && state.count > kVisits) Raid(player, std::exchange(state.scout, 0));
    visits.Start(player, 0, player.Now() + (visit == kScouts ? kAfterScouts : kVisitInterval));
});

// ---- Rallies

// Returns the bots in the player's alliance: first the nearest ones in random order, then the others by distance.
std::vector<int64_t> AlliesNear(World& world, int64_t uid) {
    constexpr int kNear = 6;
    std::vector<int64_t> allies = Alliance(world, AllianceIdOf(world, uid)).Read().members;
    std::erase_if(allies, [&](int64_t ally) { return ally == uid || !IsNeighbour(world, ally); });
    const MapTile home = HomeOf(world, uid);
    std::ranges::stable_sort(allies, {}, [&](int64_t ally) { return HomeOf(world, ally).DistanceTo(home); });
    std::ranges::shuffle(allies | std::views::take(kNear), Dice::Source());
    return allies;
}

// After one of the player's first victories over monsters, a bot of the same alliance who lives nearby writes that it
// has seen the march. Players are called by their names, so they must have chosen one.
const OnProgress marchIsSeen([](Player& player) {
    constexpr int kFirstSeen = 2, kLastSeen = 5, kPhrases = 3;
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    if (alliance == 0 || player.Read<Visits>().isKnown || !HasChosenName(player) || IsQuiet(player.world)) return;
    const int64_t beaten = TaskKind::Reached(player, TaskGoal(TaskKindId::BeatMonsters, {1, 1}));
    if (beaten < kFirstSeen || beaten > kLastSeen) return;
    const auto allies = AlliesNear(player.world, player.uid);
    if (allies.empty()) return;
    std::vector<std::string> phrases;
    for (int i = 1; i <= kPhrases; ++i)
        phrases.push_back(fmt::format(fmt::runtime(PhraseFor(fmt::format("Chat.SeesMarch{}", i),
                                                             IsArabic(player.Read<Msg::PlayerInfo>().Langue))),
                                      NameOf(player.world, player.uid)));
    player.Get<Visits>().isKnown = SayOnceADay(player.world, alliance, allies.front(), phrases);
});

// Returns whether a rally can set out before its time is over. This needs at least one member besides the leader, and
// all members must have arrived. The rally must also be full, or contain each human ally who has played in the last
// three days.
bool IsComplete(World& world, const March& rally) {
    constexpr int64_t kLately = 3 * kDay;
    const auto together = WithMembers(world, rally);
    if (together.size() < 2 || std::ranges::any_of(together, &March::IsOutbound)) return false;
    const NodeKind::Garrison most = RoomInRally(world, rally);
    if (std::ssize(together) >= most.marches || CountSoldiers(together) >= most.soldiers) return true;
    return std::ranges::none_of(Alliance(world, AllianceIdOf(world, rally.owner)).Read().members, [&](int64_t ally) {
        return !IsNeighbour(world, ally) && std::ranges::count(together, ally, &March::owner) == 0 &&
               (world.online.contains(ally) || LastSeen(world, ally) + kLately > world.Now());
    });
}

// Sends the next bot to a rally, with an equal share of the room. The last place is left to a player. Returns false if
// no other bot comes.
bool SendJoiner(World& world, const March& rally) {
    const auto together = WithMembers(world, rally);
    const NodeKind::Garrison most = RoomInRally(world, rally);
    const int places = most.marches - static_cast<int>(together.size());
    if (places <= 1) return false;
    const int share = (most.soldiers - CountSoldiers(together)) / places;
    for (const int64_t ally : AlliesNear(world, rally.owner)) {
        March* sent = TrySending({world, ally}, {.type = Type::Union, .rallyId = rally.Name()}, rally.from, share);
        if (!sent) continue;
        WakeUp(world, ally);
        HurryUp(world, *sent, std::min(rally.end - 1, world.Now() + kLongestWay));
        return true;
    }
    return false;
}

// While a rally gathers, bots join it one after the other. As soon as it is complete, it sets out.
const Timer joining("NeighboursJoin", [](World& world, int64_t id) {
    const March* rally = world.Peek<March>(id);
    if (!rally || !rally->IsWaiting() || IsQuiet(world)) return;
    if (!SendJoiner(world, *rally) && IsComplete(world, *rally)) {
        const Alliance alliance(world, AllianceIdOf(world, rally->owner));
        EndWait(world, world.Get<March>(id));
        return alliance.Tell();  // open lists of rallies still show the time that was left
    }
    joining.Start(world, id, world.Now() + kJoinerInterval);
});

// Returns the seconds from the moment when a player opens the map, or joins an alliance, until a bot calls a rally.
int UntilFirstRally() { return Dice::Roll(2 * 60, 7 * 60); }

const Timer rallies("NeighboursRally", [](Player& player, int64_t) {
    if (IsQuiet(player.world) || !player.IsOnline()) return;
    LetNeighbourRally(player);
    rallies.Start(player, 0, player.Now() + Dice::Roll(90, 150) * 60);
});

bool IsTooStrongFor(const Player& neighbour, const MapNode& boss) {
    return BossManager::Instance()->GetDataByID(boss.cid)->GetMonsterLv() > neighbour.Read<Msg::PlayerInfo>().monsterLv;
}

// Returns a boss near the bot's city that is weak enough for the bot.
std::optional<MapNode> FindBoss(const Player& neighbour) {
    World& world = neighbour.world;
    const MapTile home = HomeOf(world, neighbour.uid);
    auto nodes = Atlas(world).In(home.Around(kNearby));
    std::erase_if(nodes, [&](const MapNode& node) {
        return (node.type != MapRules::Boss && node.type != MapRules::GroupBoss) || IsTooStrongFor(neighbour, node);
    });
    const auto best = std::ranges::min_element(nodes, {}, [home](const MapNode& boss) {
        return std::tuple(boss.type != MapRules::GroupBoss, boss.level, boss.tile.DistanceTo(home));
    });
    return best == nodes.end() ? std::nullopt : std::optional(*best);
}

// Lets a boss appear near the bot's city, as for players who search for one. `player` is the player for whom the bot
// will call a rally.
std::optional<MapNode> CallUpBoss(const Player& neighbour, const Player& player) {
    constexpr int kAside = 4;          // distance from the city, along each axis, at which the boss appears
    constexpr int kHusksOfALevel = 6;  // a boss of the next level comes for players who beat husks this much stronger
    World& world = neighbour.world;
    const MapTile home = HomeOf(world, neighbour.uid);
    const int weaker = std::min(neighbour.Read<Msg::PlayerInfo>().monsterLv, player.Read<Msg::PlayerInfo>().monsterLv);
    const auto boss = world.Unsaved<Wilds>().Make(Wilds::Boss, std::max(1, weaker / kHusksOfALevel));
    if (!boss || IsTooStrongFor(neighbour, *boss)) return std::nullopt;
    return Atlas(world).CallUp(*boss, {home.x + kAside, home.y - kAside});
}

}  // namespace

bool SendNeighbourToWar(World& world, int64_t uid, Type type, MapTile to) {
    Player neighbour(world, uid);
    return !IsQuiet(world) && IsNeighbour(world, uid) && March::AllOf(neighbour).empty() &&
           TrySending(neighbour, type, to, INT32_MAX);
}

void QuietenNeighbours(World& world) { world.Get<NeighbourPeace>(0); }

bool LetAllySendGoods(Player& player) {
    const bool isTooSoon = player.Now() < player.Read<Visits>().goods + kDay;
    if (IsQuiet(player.world) || isTooSoon || !BringGift(player)) return false;
    player.Get<Visits>().goods = player.Now();
    return true;
}

int64_t LetNeighbourRally(Player& player) {
    World& world = player.world;
    int64_t& caller = player.Get<Visits>().caller;
    auto allies = AlliesNear(world, player.uid);
    std::erase_if(allies, [&](int64_t ally) { return HasBlocked(world, player.uid, ally); });
    std::ranges::stable_partition(allies, [&](int64_t ally) { return ally != caller; });  // another bot than last time
    bool hasCalledUp = false;  // only one new boss appears, even if several allies can't march
    for (const int64_t ally : allies) {
        auto boss = FindBoss({world, ally});
        if (!boss && !hasCalledUp) {
            boss = CallUpBoss({world, ally}, player);
            hasCalledUp = boss.has_value();
        }
        if (!boss) continue;
        // Chooses a wait of ten minutes: the player can join in, and is still there when the rally wins.
        const int choice = boss->type == MapRules::GroupBoss ? 1 : 2;
        if (const March* rally =
                TrySending({world, ally}, {.type = Type::Battle, .rallyTime = choice}, boss->tile, INT32_MAX)) {
            caller = ally;
            return rally->id;
        }
    }
    return 0;
}

bool IsInRally(Player& player) {
    return std::ranges::any_of(March::All(player.world), [&](const March* march) {
        return march->isRally && march->IsWaiting() &&
               std::ranges::any_of(WithMembers(player.world, *march),
                                   [&](const March* member) { return member->owner == player.uid; });
    });
}

int64_t LetAllyRally(Player& player) {
    constexpr int64_t kPause = 2 * 3600;  // seconds
    auto& state = player.Get<Visits>();
    if (IsQuiet(player.world) || player.Now() < state.rally + kPause) return 0;
    // If no bot can march, the attempt counts, too: each one can let a new boss appear.
    state.rally = player.Now();
    return LetNeighbourRally(player) == 0 ? 0 : state.caller;
}

int64_t AllyInRally(Player& player) {
    World& world = player.world;
    const int64_t alliance = AllianceIdOf(world, player.uid);
    const auto isOpen = [&](const March* march) {
        const bool isAgainstBoss = march->target.type == MapRules::Boss || march->target.type == MapRules::GroupBoss;
        return march->isRally && march->IsWaiting() && isAgainstBoss && IsNeighbour(world, march->owner) &&
               AllianceIdOf(world, march->owner) == alliance && !HasBlocked(world, player.uid, march->owner);
    };
    const auto marches = March::All(world);
    const auto rally = std::ranges::find_if(marches, isOpen);
    return alliance == 0 || rally == marches.end() ? 0 : (*rally)->owner;
}

int64_t AllyOnGuard(Player& player) {
    const MapNode city = Atlas(player.world).At(HomeOf(player.world, player.uid)).value();
    for (const March* guard : GuardsOf(player.world, city))
        if (IsNeighbour(player.world, guard->owner)) return guard->owner;
    return 0;
}

int64_t LetAllyDefend(Player& player) {
    World& world = player.world;
    const MapNode city = Atlas(world).At(HomeOf(world, player.uid)).value();
    // Leaves half of the room to human allies.
    const int soldiers = NodeKind::Of(city).GarrisonOf(world, city).soldiers / 2;
    if (IsQuiet(world) || soldiers == 0) return 0;
    auto allies = AlliesNear(world, player.uid);
    std::erase_if(allies, [&](int64_t ally) { return HasBlocked(world, player.uid, ally); });
    PutCompanionFirst(world, player.uid, allies);
    for (const int64_t ally : allies)
        if (March* sent = TrySending({world, ally}, Type::YuanSolider, city.tile, soldiers)) {
            HurryUp(world, *sent, world.Now() + kLongestWay);
            return ally;
        }
    return 0;
}

static const OnSetOut neighboursHearOfRally([](World& world, const March& march) {
    if (march.isRally) joining.Start(world, march.id, world.Now() + kJoinerInterval);
});

// The first visit, a gift, comes when the player joins an alliance. The new allies also call a rally soon.
static const OnJoining isGivenSomething([](Player& player) {
    if (rallies.End(player, 0)) rallies.Start(player, 0, player.Now() + UntilFirstRally());
    if (player.Read<Visits>().count == 0 && visits.End(player, 0)) visits.Start(player, 0, player.Now() + kFirstGift);
});

static const OnMapOpened neighboursWake([](Player& player) {
    visits.StartOnce(player, 0, player.Now() + kFirstVisit);
    rallies.StartOnce(player, 0, player.Now() + UntilFirstRally());
    if (errands.End(player, 0)) return;
    errands.Start(player, 0, player.Now() + kErrandInterval);
    RunErrands(player.world, HomeOf(player.world, player.uid), kErrandsAtFirst);
});

}  // namespace server

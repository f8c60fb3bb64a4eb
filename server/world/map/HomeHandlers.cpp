// Where cities are founded, and how they move.
#include <numbers>

#include "engine/Dice.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/world/map/Homes.h"
#include "server/world/map/Views.h"
#include "server/world/map/Wilds.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

// The first city stands here, where monsters are weakest.
constexpr MapTile kFirstHome{kMapSize / 15, kMapSize * 7 / 20};
constexpr double kElbowRoom = 5;   // in tiles; the larger this number, the further apart cities are founded
constexpr int kSurroundings = 20;  // tiles; players are told which cities lie within this distance of their own

struct Settlers {
    int32_t count = 0;
    BOUND_RECORD(Settlers)
};
BIND(Settlers, count)

// Returns the place of a new city by the number of cities founded before. Cities lie like the seeds of a sunflower.
// Their order is shuffled, so that strong and weak players live side by side.
MapTile PlaceOfSettler(int number) {
    static constexpr int kShuffled = 128, kStride = 47;
    const int seed = number / kShuffled * kShuffled + number * kStride % kShuffled;
    const double radius = kElbowRoom * std::sqrt(seed), angle = seed * 2 * std::numbers::pi / std::numbers::phi;
    const auto onTheMap = [](double place) { return std::clamp(std::abs(static_cast<int>(place)), 2, kMapSize - 2); };
    return {onTheMap(kFirstHome.x + radius * std::cos(angle)), onTheMap(kFirstHome.y + radius * std::sin(angle))};
}

MapNode CityNodeOf(int64_t uid) {
    MapNode city = MapNode::Make(MapRules::City, 0, 0);
    city.owner = uid;
    return city;
}

std::optional<MapNode> FindCity(Player& player) {
    for (const MapNode& node : Atlas(player.world).BuiltIn(HomeOf(player.world, player.uid).Around(0)))
        if (node.type == MapRules::City && node.owner == player.uid) return node;
    return std::nullopt;
}

std::vector<int64_t> PlayersAround(Player& player) {
    std::vector<int64_t> players;
    for (const MapNode& node : Atlas(player.world).BuiltIn(HomeOf(player.world, player.uid).Around(kSurroundings)))
        if (node.type == MapRules::City && node.owner != player.uid) players.push_back(node.owner);
    return players;
}

Ref<Msg::PlayerBaseInfo> Introduce(Player& viewer, int64_t uid) {
    auto info = MakeRef<Msg::PlayerBaseInfo>(viewer.world.Read<Msg::PlayerBaseInfo>(uid));
    info->name = NameOf(viewer.world, uid);
    info->HeadID = viewer.world.Read<Msg::PlayerInfo>(uid).HeadId;
    info->point = HomeOf(viewer.world, uid).For(viewer);
    return info;
}

void ShowSurroundings(Player& player) {
    Msg::AreaInfo area;
    AttemptForEach(player.world, PlayersAround(player),
                   [&](Player& other) { area.players.Set(other.uid, Introduce(player, other.uid)); });
    player.Push(area);
}

void Drift(Player& player, MapTile near) {
    const MapTile tile = Atlas(player.world).FreeNear(near, CityNodeOf(player.uid).width);
    MoveCity(player, tile);
    player.Push(Msg::RandMoveCity{.point = tile.For(player)});
}

void PayForMove(Player& player) {
    const auto config = ServerConfigManager::Instance();
    Bag bag(player);
    if (City(player).ShipLevel() < config->GetNoviceWarpjumpLevel() && bag.Count(config->GetNewMoveItem()) > 0)
        return bag.Take(config->GetNewMoveItem(), 1);
    bag.Count(config->GetMoveItem()) > 0 ? bag.Take(config->GetMoveItem(), 1) : bag.PayFor(config->GetMoveItem(), 1);
}

}  // namespace

MapTile HomeOf(World& world, int64_t uid) {
    const auto& point = world.Read<Msg::PlayerInfo>(uid).point;
    return {point->x, point->y};
}

void FoundCity(Player& player, Msg::PlayerInfo& info) {
    Atlas atlas(player.world);
    MapNode city = CityNodeOf(player.uid);
    city.tile = atlas.FreeNear(PlaceOfSettler(player.world.Get<Settlers>(0).count++), city.width);
    info.point->x = city.tile.x;
    info.point->y = city.tile.y;
    atlas.Put(city);
}

void ShowCity(Player& player) {
    if (const auto city = FindCity(player)) ShowNode(player.world, *city);
}

void MoveCity(Player& player, MapTile to) {
    World& world = player.world;
    BringAllHome(player);
    if (const auto old = FindCity(player)) {
        for (const int64_t guest : old->marches) GoHome(world, world.Get<March>(guest));
        Atlas(world).Remove(*old, /*isDefeated=*/true);  // because of `isDefeated`, clients show the city taking off
    }
    for (const int64_t other : PlayersAround(player)) world.Push(other, Msg::PlayerLeaveArea{.playerUid = player.uid});

    auto& point = player.Get<Msg::PlayerInfo>().point;
    point->x = to.x;
    point->y = to.y;
    MapNode city = CityNodeOf(player.uid);
    city.tile = to;
    Atlas(world).Put(city, /*isCityMove=*/true);
    OnCityMoved::Run(player);

    for (const int64_t uid : PlayersAround(player))
        if (Player other(world, uid); other.IsOnline())
            other.Push(Msg::PlayerEnterArea{.playerBaseInfo = Introduce(other, player.uid)});
    ShowSurroundings(player);
}

// Makes the map and the player's record agree about the place of the city. They may differ if one of them was restored
// from an older copy. If the map shows the city twice, one of the two is removed. If it doesn't show the city at all,
// the city is put back.
static const OnEnter homeOnEnter([](Player& player) {
    Atlas atlas(player.world);
    std::vector<MapNode> cities = atlas.BuiltIn({0, 0, kMapSize - 1, kMapSize - 1});
    std::erase_if(cities, [&](const MapNode& node) { return node.type != MapRules::City || node.owner != player.uid; });
    const MapTile home = HomeOf(player.world, player.uid);
    if (cities.empty()) return MoveCity(player, atlas.FreeNear(home, CityNodeOf(player.uid).width));
    std::ranges::stable_partition(cities, [&](const MapNode& city) { return city.tile == home; });
    auto& point = player.Get<Msg::PlayerInfo>().point;
    point->x = cities.front().tile.x;
    point->y = cities.front().tile.y;
    for (size_t i = 1; i < cities.size(); ++i) atlas.Remove(cities[i]);
});

static const OnEnter surroundingsOnEnter(ShowSurroundings);
// Sends the player the surrounding cities again, because bots may have settled there since the login.
static const OnMapOpened surroundingsOnTheMap(ShowSurroundings);

// Lets the land around the player's city grow with the player: the husks and deposits there are about as strong as the
// strongest husk that the player has beaten. Land that lies nearer to another player's city follows that player.
static const OnMapOpened landGrows([](Player& player) {
    constexpr int kReach = 14, kStep = 3;  // in tiles, and in levels of husks
    World& world = player.world;
    const MapTile home = HomeOf(world, player.uid);
    auto others = Atlas(world).BuiltIn(home.Around(2 * kReach + Wilds::kPatchSide));
    std::erase_if(others, [&](const MapNode& node) {
        return node.type != MapRules::City || node.owner == player.uid || IsNeighbour(world, node.owner);
    });
    const int strength = player.Read<Msg::PlayerInfo>().monsterLv / kStep * kStep;
    for (int x = std::max(0, home.x - kReach); x <= std::min(kMapSize - 1, home.x + kReach); x += Wilds::kPatchSide)
        for (int y = std::max(0, home.y - kReach); y <= std::min(kMapSize - 1, home.y + kReach);
             y += Wilds::kPatchSide) {
            // Land that two players can reach follows the nearer city. Otherwise it would change each time one of the
            // players opens the map.
            const MapRules::Square patch = Wilds::SquareOf({x, y});
            const MapTile corner{patch.left, patch.bottom};
            const auto isNearer = [&](const MapNode& city) {
                return std::pair(city.tile.DistanceTo(corner), city.owner) <
                       std::pair(home.DistanceTo(corner), player.uid);
            };
            if (std::ranges::none_of(others, isNearer)) Atlas(world).SetStrength(corner, strength);
        }
});

static const Handler onWorldCityMove(RouteName::WorldCityMove,
                                     [](Player& player, const Msg::C2SWorldCityMove& request) {
    MapNode city = CityNodeOf(player.uid);
    city.tile = MapTile::Of(request.point);
    const MapTile home = HomeOf(player.world, player.uid);
    Require(city.tile != home && Atlas(player.world).IsFree(city.Footprint(), home), "ErrorCode_PlaceTaken");
    PayForMove(player);
    MoveCity(player, city.tile);
    return Msg::S2CWorldCityMove{};
});

static const ItemEffect movesAnywhere({ItemEffectId::MoveAnywhere}, [](Player& player, const ItemUse&) {
    const auto black = MapRules::BlackLand(kMapSize);
    std::uniform_int_distribution<int> anywhere(1, kMapSize - 2);
    MapTile tile;
    do tile = {anywhere(Dice::Source()), anywhere(Dice::Source())};
    while (black && black->Holds(tile.x, tile.y));
    Drift(player, tile);
});

static const ItemEffect movesToAlliance({ItemEffectId::MoveToAlliance}, [](Player& player, const ItemUse&) {
    const int64_t leader = Alliance::Of(player).Leader();
    Require(leader != player.uid, "ErrorCode_AlreadyThere");
    Drift(player, HomeOf(player.world, leader));
});

}  // namespace server

// The places that a player has marked.
#include "server/world/map/Atlas.h"

namespace server {

namespace {

constexpr size_t kMaxFavourites = 50, kLongestLabel = 200;  // number of places, and bytes of a label

// Returns the places that the player has marked, the oldest first. The order matters: if there are too many places, the
// client removes the first one.
auto& Favourites(Player& player) { return player.Get<Msg::S2CWorldFavoriteGet>().favorite; }

auto FindFavourite(Player& player, const Ref<Msg::WPoint>& point) {
    return std::ranges::find(Favourites(player), MapTile::Of(point),
                             [](const auto& favourite) { return MapTile::Of(favourite->point); });
}

void Label(Msg::WorldFavorite& favourite, const std::string& name, Msg::FavoriteType type) {
    Require(name.size() <= kLongestLabel, "ErrorCode_WrongName");
    Require(type >= Msg::FavoriteType::Favorite && type <= Msg::FavoriteType::Enemy, "ErrorCode_NoSuchThing");
    favourite.name = name;
    favourite.type = type;
}

void DropFavourite(Player& player, const Ref<Msg::WPoint>& point) {
    if (const auto found = FindFavourite(player, point); found != Favourites(player).end())
        Favourites(player).erase(found);
}

}  // namespace

// Returns the marked places. The client puts each place before those with a lower `time`. So each place gets a lower
// number than the one before it, which keeps their order.
static const Handler onWorldFavoriteGet(RouteName::WorldFavoriteGet,
                                        [](Player& player, const Msg::C2SWorldFavoriteGet&) {
    Msg::S2CWorldFavoriteGet answer;
    for (const auto& favourite : Favourites(player)) answer.favorite.push_back(MakeRef<Msg::WorldFavorite>(*favourite));
    for (auto left = std::ssize(answer.favorite); auto& each : answer.favorite) each->time = left--;
    return answer;
});

static const Handler onWorldFavoriteAdd([](Player& player, const Msg::WorldFavorite& request) {
    DropFavourite(player, request.point);
    auto& favourites = Favourites(player);
    favourites.push_back(MakeRef(Msg::WorldFavorite{.point = MapTile::Of(request.point).For(player)}));
    Label(*favourites.back(), request.name, request.type);
    if (favourites.size() > kMaxFavourites) favourites.erase(favourites.begin());
    return Msg::S2CWorldFavorite{};
});

static const Handler onWorldFavoriteUpdate(RouteName::WorldFavoriteUpdate,
                                           [](Player& player, const Msg::C2SWorldFavoriteUpdate& request) {
    const auto found = FindFavourite(player, request.point);
    Require(found != Favourites(player).end(), "ErrorCode_NoSuchThing");
    Label(**found, request.name, request.type);
    return Msg::S2CWorldFavorite{};
});

static const Handler onWorldFavoriteDelete(RouteName::WorldFavoriteDelete,
                                           [](Player& player, const Msg::C2SWorldFavoriteDelete& request) {
    DropFavourite(player, request.point);
    return Msg::S2CWorldFavoriteDelete{.point = request.point};
});

static const Handler onWorldFavoriteDeleteMe(RouteName::WorldFavoriteDeleteMe,
                                             [](Player& player, const Msg::C2SWorldFavoriteDeleteMe& request) {
    for (const auto& point : request.point) DropFavourite(player, point);
    return Msg::S2CWorldFavoriteDeleteMe{};
});

}  // namespace server

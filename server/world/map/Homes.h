#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// Where the players' cities stand.
MapTile HomeOf(World& world, int64_t uid);
void FoundCity(Player& player, Msg::PlayerInfo& info);  // for a new player, among those who came before him
void MoveCity(Player& player, MapTile to);              // his marches are home at once, and his guests leave
void ShowCity(Player& player);                          // to those who look at it, when it has changed

struct OnCityMoved : Moment<OnCityMoved> {
    using Moment::Moment;
};

}  // namespace server

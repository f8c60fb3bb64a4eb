#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// Returns the tile of a player's city.
MapTile HomeOf(World& world, int64_t uid);
void FoundCity(Player& player, Msg::PlayerInfo& info);  // for a new player, near the cities of earlier ones
void MoveCity(Player& player, MapTile to);              // the player's marches are home at once, and guests leave
void ShowCity(Player& player);                          // shows its changes to the players who look at it

struct OnCityMoved : Moment<OnCityMoved> {
    using Moment::Moment;
};

}  // namespace server

#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// Returns the tile of a player's city.
MapTile HomeOf(World& world, int64_t uid);
void FoundCity(Player& player, Msg::PlayerInfo& info);  // puts a new player's city near the cities of earlier players
void MoveCity(Player& player, MapTile to);  // brings the player's marches home at once; guests leave the city
void ShowCity(Player& player);              // shows the city's changes to the players who look at it

struct OnCityMoved : Moment<OnCityMoved> {
    using Moment::Moment;
};

}  // namespace server

#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// Returns the tile of a player's city.
MapTile HomeOf(World& world, int64_t uid);
void FoundCity(Player& player, Msg::PlayerInfo& info);  // puts a new player's city near the cities of earlier players
// Moves the player's city; brings the player's marches home at once, and sends home the marches of others that stay
// there.
void MoveCity(Player& player, MapTile to);
void ShowCity(Player& player);  // sends the city's present state to the players who see it on the map

using OnCityMoved = Moment<struct OnCityMovedList>;

}  // namespace server

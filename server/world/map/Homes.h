#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// Returns the tile of a player's city.
MapTile HomeOf(World& world, int64_t uid);
void FoundCity(Player& player, Msg::PlayerInfo& info);  // puts a new player's city near the cities of earlier players
void MoveCity(Player& player, MapTile to);              // the player's marches are home at once, and guests leave
void ShowCity(Player& player);                          // shows its changes to the players who look at it

struct OnCityMoved : Moment<OnCityMoved> {
    using Moment::Moment;
};

}  // namespace server

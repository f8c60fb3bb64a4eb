#pragma once
#include "msg/troop.h"
#include "server/host/Handler.h"

namespace server {

using Troops = OrderedMap<int32_t, int32_t>;  // number of soldiers, by their kind

void AddTroops(Player& player, int kind, int count);  // adds soldiers to the player's city
void AddTroops(Player& player, const Troops& troops);
// Returns the power of all soldiers that the player has ever trained, even if they are gone.
int64_t PowerOfRecruits(Player& player);
int64_t PowerOfWounded(Player& player);  // power of the wounded soldiers, including those who are being healed
void FeedTroops(Player& player);         // takes the energy that the soldiers have eaten since the last call
void TakeTroops(Troops& from, int kind, int count);  // refuses if `from` has fewer

}  // namespace server

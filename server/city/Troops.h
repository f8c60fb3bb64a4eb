#pragma once
#include "server/host/Handler.h"

namespace server {

using Troops = OrderedMap<int32_t, int32_t>;  // number of soldiers, by their kind

void AddTroops(Player& player, int kind, int count);  // adds soldiers to the player's city
void AddTroops(Player& player, const Troops& troops);
// Returns the power of all soldiers that the player has ever got by training, promotion or a skill, even if they are
// gone.
int64_t PowerOfRecruits(Player& player);
// Returns the power of the wounded soldiers, including those who are being healed.
int64_t PowerOfWounded(Player& player);
void FeedTroops(Player& player);  // takes the energy that the player's soldiers have eaten since the last call
// Takes soldiers of one kind out of `from`. Throws a Refusal if `from` has fewer.
void TakeTroops(Troops& from, int kind, int count);

}  // namespace server

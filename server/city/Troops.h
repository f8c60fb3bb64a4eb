#pragma once
#include "msg/troop.h"
#include "server/host/Handler.h"

namespace server {

using Troops = OrderedMap<int32_t, int32_t>;  // how many of each kind

void AddTroops(Player& player, int kind, int count);  // they come home
void AddTroops(Player& player, const Troops& troops);
int64_t PowerOfRecruits(Player& player);             // of all whom he has ever trained, whatever became of them
int64_t PowerOfWounded(Player& player);              // also of those who are being healed
void FeedTroops(Player& player);                     // takes what they have eaten since the last time
void TakeTroops(Troops& from, int kind, int count);  // refuses when there are not so many

}  // namespace server

#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // one that works already goes on for so much longer
void DropShield(Player& player);  // who goes against other players is not left in peace himself

}  // namespace server

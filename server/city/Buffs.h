#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // a buff that is running already is prolonged
// End the player's shield, after an attack on others, and the jammer, after scouting them.
void DropShield(Player& player);
void DropJammer(Player& player);

}  // namespace server

#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // a buff that is running already is prolonged
void DropShield(Player& player);                            // ends the player's shield, after an attack on others
void DropJammer(Player& player);                            // ends the player's jammer; scouting others costs it

}  // namespace server

#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // starts a buff, or prolongs it if it is running already
void DropShield(Player& player);  // ends the player's shield; sending an attack against others costs it
void DropJammer(Player& player);  // ends the player's jammer; sending out scouts costs it

}  // namespace server

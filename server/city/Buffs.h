#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // starts a buff, or prolongs it if it is running already
// Ends the player's shield; called when the player sends an attack on anything but husks.
void DropShield(Player& player);
void DropJammer(Player& player);  // ends the player's jammer; called when the player sends out scouts

}  // namespace server

#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // a buff that is running already is prolonged
// A player who attacks others loses the shield, and a player who scouts loses the jammer.
void DropShield(Player& player);
void DropJammer(Player& player);

}  // namespace server

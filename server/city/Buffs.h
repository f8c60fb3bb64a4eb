#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // one that works already goes on for so much longer
// Who attacks others is not left in peace himself, and who scouts is seen.
void DropShield(Player& player);
void DropJammer(Player& player);

}  // namespace server

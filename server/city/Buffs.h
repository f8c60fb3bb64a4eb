#pragma once
#include "server/host/World.h"

namespace server {

void DropShield(Player& player);  // who goes against other players is not left in peace himself

}  // namespace server

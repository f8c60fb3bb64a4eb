#pragma once
#include "server/host/World.h"

namespace server {

void StartBuff(Player& player, int buff, int64_t seconds);  // starts a buff, or prolongs it if it is running already
// Returns whether the player takes part in an attack that hasn't arrived yet, alone or in a rally. A rally counts as
// soon as it gathers. Attacks on monsters and bosses don't count. Such a player can't put up a shield.
bool IsAtWar(Player& player);
// Ends the shield that protects the player's city from attacks. Called when the player attacks anything but monsters
// and bosses.
void DropShield(Player& player);
// Ends the jammer that keeps other players' scouts away. Called when the player sends out scouts.
void DropJammer(Player& player);

}  // namespace server

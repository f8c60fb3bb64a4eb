#pragma once
#include "server/world/marches/March.h"

// What a march that attacks alone has in common with a rally. Both may refuse, before they change anything.
namespace server {

void PayStamina(Player& player, March& march, const MapNode& target);  // it comes back with him if nobody fights
void PrepareAttack(Player& player, March& march);
void Assault(Player& leader, const MapNode& target, const std::vector<March*>& attackers);  // his march first

}  // namespace server

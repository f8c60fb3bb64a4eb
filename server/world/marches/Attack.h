#pragma once
#include "server/world/marches/March.h"

// The steps of an attack, which are the same for a single march and for a rally. If one of these functions throws a
// Refusal, it has changed nothing.
namespace server {

// Takes the stamina for a fight. If no fight takes place, the stamina comes back with the march.
void PayStamina(Player& player, March& march, const MapNode& target);
void PrepareAttack(Player& player, March& march);
// Attacks the target, unless it takes the attackers in as guards or is far too strong for them. The first of
// `attackers` is the leader's march.
void Assault(Player& leader, const MapNode& target, const std::vector<March*>& attackers);

}  // namespace server

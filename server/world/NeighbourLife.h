#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// Stops the bots from sending marches, for tests and benchmarks that need a quiet map.
void QuietenNeighbours(World& world);

// Lets a bot of the player's alliance send resources, because the player has asked for some. The bot says so in the
// chat. Returns false if no bot can, or if the last time was less than a day ago.
bool LetAllySendGoods(Player& player);

// Lets a bot of the player's alliance call a rally, because the player wants to fight together. Returns the bot's uid,
// or 0 if no bot can, or if the last attempt was less than two hours ago.
int64_t LetAllyRally(Player& player);
// Returns whether the player leads a rally that still gathers, or has joined one.
bool IsInRally(Player& player);
// Returns a bot of the player's alliance whose rally against a boss gathers; 0 means none.
int64_t AllyInRally(Player& player);

// Returns the bot whose soldiers guard the player's city, or are on their way there; 0 means none.
int64_t AllyOnGuard(Player& player);
// Lets a bot of the player's alliance send soldiers to the player's city, because the player has asked for them.
// Returns the bot's uid, or 0 if no bot can.
int64_t LetAllyDefend(Player& player);

// Lets a bot of the player's alliance call a rally against a boss nearby. Returns the id of its march, or 0 if no bot
// can.
int64_t LetNeighbourRally(Player& player);

// Sends a march with all of a bot's soldiers to this tile. Returns false if the player is no bot, has a march already,
// or the rules don't allow it.
bool SendNeighbourToWar(World& world, int64_t uid, Msg::MarchType type, MapTile to);

}  // namespace server

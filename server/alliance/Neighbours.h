#pragma once
#include "server/host/World.h"

namespace server {

// Creates the bots that let a new world look inhabited. In the code they are called neighbours; they play by the same
// rules as human players. The first call creates them, and the first call on each later day lets them grow stronger.
void SettleNeighbours(World& world);
// Adds one more bot, without an alliance, unless the world has as many as it can have.
void SettleAnother(World& world);
bool IsNeighbour(World& world, int64_t uid);
// Returns a random bot among these players, if possible one that is online, or 0 if there is none.
int64_t AnyNeighbour(World& world, const std::vector<int64_t>& among);
// Returns which of kCharacters characters a bot has. Bots with the same portrait have the same, and the first
// kCharacters members of a bots' alliance have different ones.
constexpr int kCharacters = 12;
int CharacterOf(World& world, int64_t uid);
// Brings a bot online if it isn't, because it speaks. Its hours begin now, on the next days, too.
void WakeUp(World& world, int64_t uid);
// Returns the bot among these players that looks after the player, or 0 if there is none. The same bot goes on greeting
// the player as long as it is among them, so that the player gets to know it.
int64_t CompanionOf(Player& player, const std::vector<int64_t>& among);
// Moves the player's companion to the front of this list, if it is there.
void PutCompanionFirst(World& world, int64_t player, std::vector<int64_t>& uids);
bool IsCompanion(World& world, int64_t uid);  // returns whether this bot is any player's companion
// Returns when the player last entered the game. A bot plays some hours a day: during these hours the result is the
// present time, otherwise their end.
int64_t LastSeen(World& world, int64_t uid);
// Returns whether no human player has been in the game for three days. The bots then rest, so that the server need not
// catch up on months of their life when a player comes back.
bool IsDeserted(World& world);

}  // namespace server

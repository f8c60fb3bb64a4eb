#pragma once
#include "server/world/marches/March.h"

// Puts things on the server's map, inside a change of a player:
//
//     server::MapTile husk;
//     Change([&](server::Player& player) { husk = MapSetup::PutWild(player, server::Wilds::Monster, 1); });
namespace MapSetup {

using server::MapTile;
using server::Player;

inline constexpr int kLancers = 10101;

// Puts a node a few tiles from the player's city. `kind` is one of server::Wilds.
MapTile PutWild(Player& player, int kind, int level);
// Another player next door, without a shield, with so many lancers and room for them in a march.
int64_t PutStranger(Player& player, int lancers);
// Like PutStranger, but in the player's alliance, which is founded if the player has none.
int64_t PutAlly(Player& player, int lancers);
// Sends a march of any player.
server::March& Send(Player sender, Msg::MarchType type, MapTile to, int lancers = 0, std::vector<int64_t> goods = {});
// A stranger founds an alliance, and calls a rally that one of its members joins. `wait` is the number of the choice.
void SendRally(Player leader, MapTile to, int lancers, int wait);
Msg::C2SWorldMarch Order(Msg::MarchType type, MapTile to, int lancers = 0, std::vector<int64_t> goods = {});

}  // namespace MapSetup

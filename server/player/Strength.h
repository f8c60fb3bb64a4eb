#pragma once
#include "server/host/Handler.h"

namespace server {

// A player's stamina for missions, or for marches against monsters and bosses. It comes back by itself, a point at a
// time.
class Strength {
public:
    enum Kind { Missions, Marches };
    Strength(Player& player, Kind kind) : player_(player), kind_(kind) {}

    void Spend(int points);  // takes points; throws a Refusal if the player has fewer
    void Add(int points);    // adds points, even beyond the limit up to which they come back by themselves

private:
    int32_t& Points() const;
    int Most() const;
    void WaitForNext() const;

    Player& player_;
    Kind kind_;
};

}  // namespace server

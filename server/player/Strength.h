#pragma once
#include "msg/dataModel.h"
#include "server/host/Handler.h"

namespace server {

// What a player spends on missions, or on marches against husks. It comes back by itself, a point at a time.
class Strength {
public:
    enum Kind { Missions, Marches };
    Strength(Player& player, Kind kind) : player_(player), kind_(kind) {}

    void Spend(int points);  // refuses when he has not so many
    void Add(int points);    // also beyond what comes back by itself

private:
    int32_t& Points() const;
    int Most() const;
    void WaitForNext() const;

    Player& player_;
    Kind kind_;
};

}  // namespace server

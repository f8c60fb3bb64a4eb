#pragma once
#include "server/host/Handler.h"

namespace server {

// A player's titan, for those who send him out. He wakes when his hangar is opened.
class Titan {
public:
    explicit Titan(Player& player) : player_(player) {}

    void RequireAtHome();                    // awake, and with no march
    void RequireEnergy(int energy);          // refuses also while he sleeps
    void Spend(int energy);                  // it comes back by itself
    OrderedMap<int32_t, int32_t> Effects();  // of his level, and of what he wears

private:
    Player& player_;
};

}  // namespace server

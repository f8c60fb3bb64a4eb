#pragma once
#include "server/host/Handler.h"

namespace server {

// Something that gives a player power, and the field of the player's statistics to which this power is added:
//
//     static const PowerSource troops(&Msg::PlayerTgS2C::SoldierPower, [](Player& player) { return …; });
struct PowerSource {
    using Part = int64_t Msg::PlayerTgS2C::*;
    using Count = std::function<int64_t(Player& player)>;
    PowerSource(Part part, Count count) : part(part), count(std::move(count)) { All().push_back(*this); }
    static std::vector<PowerSource>& All();

    Part part;
    Count count;
};

void SumPower(Player& player);  // adds up the player's power from all sources; call it after one of them has changed

// The most power that the player has ever had from buildings and from the titan. Tasks and contests that reward growth
// use these values and not the present ones. Otherwise a player could tear a building down, put it up again, and be
// rewarded twice.
struct HighestPower {
    int64_t ofBuildings = 0, ofTitan = 0;
    BOUND_RECORD(HighestPower)
};

}  // namespace server

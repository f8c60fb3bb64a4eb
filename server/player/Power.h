#pragma once
#include "server/host/Handler.h"

namespace server {

// Something that makes a player strong, and where his statistics show it:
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

void SumPower(Player& player);  // after anything of it has changed

// The most that he has had of what he can tear down or take off, and then have again. Whatever counts how much he has
// grown goes by it, so that this brings nothing.
struct HighestPower {
    int64_t ofBuildings = 0, ofTitan = 0;
    BOUND_RECORD(HighestPower)
};

}  // namespace server

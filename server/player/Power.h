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

}  // namespace server

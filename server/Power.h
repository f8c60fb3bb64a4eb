#pragma once
#include "server/Handler.h"

namespace server {

// Something that makes a player strong: static const PowerSource troops([](Player& player) { return …; });
struct PowerSource {
    using Count = std::function<int64_t(Player& player)>;
    explicit PowerSource(Count count) { All().push_back(std::move(count)); }
    static std::vector<Count>& All();
};

void SumPower(Player& player);  // after anything of it has changed

}  // namespace server

#pragma once
#include "msg/hero.h"
#include "server/host/Handler.h"

namespace server {

// A player's heroes, for all parts of the game that bring them, send them out or let them learn.
class Heroes {
public:
    explicit Heroes(Player& player) : player_(player) {}

    bool Has(int heroId) { return Find(heroId) != nullptr; }
    Msg::Hero& Get(int heroId);  // refuses when he has not joined
    void Join(int heroId);
    void JoinOrAddShards(int heroId);  // he joins, or brings shards of his when he has done so before
    void AddExperience(Msg::Hero& hero, int64_t experience);  // up to the highest level of his quality

private:
    Msg::Hero* Find(int heroId);
    Player& player_;
};

}  // namespace server

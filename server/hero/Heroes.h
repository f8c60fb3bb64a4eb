#pragma once
#include "server/host/Handler.h"

namespace server {

// A player's heroes. All parts of the game that give the player a hero, send heroes out or train them use this class.
class Heroes {
public:
    explicit Heroes(Player& player) : player_(player) {}

    bool Has(int heroId) { return bool(Find(heroId)); }
    Msg::Hero& Get(int heroId);  // returns the player's hero; throws a Refusal if the player doesn't have it
    void Join(int heroId);
    // Adds the hero. If the player has that hero already, adds shards instead, which pay for the hero's next star.
    void JoinOrAddShards(int heroId);
    // Gives the hero experience, which can raise the hero's level. The hero's quality limits the level.
    void AddExperience(Msg::Hero& hero, int64_t experience);

    // Returns whether some hero hasn't joined yet or lacks stars. `shard` is an item that fits all heroes of a quality;
    // only these heroes count.
    bool NeedShards(int shard);

private:
    Ref<Msg::Hero> Find(int heroId);
    Player& player_;
};

// Returns whether golden calls can still bring the player a hero. Heroes who have all stars don't answer any more.
bool GoldenCallsBringHeroes(Player& player);

}  // namespace server

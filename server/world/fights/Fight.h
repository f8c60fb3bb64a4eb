#pragma once
#include "server/world/fights/Army.h"

namespace server {

// A stack of soldiers, a hero or a titan in a fight.
struct Fighter {
    enum Role { Soldiers, Hero, Titan };
    Role role = Soldiers;
    int id = 0, key = 0;  // its row; its number in the record
    int unitType = 0, count = 1;
    double attack = 0, defence = 0, health = 0;  // of one
    MarchRules::Effects banes;                   // more damage to some types
    double left = 0, dealt = 0;                  // health of all, and damage by all
    int kills = 0, dead = 0;                     // the other fallen are wounded

    int Standing() const { return static_cast<int>(std::ceil(left / health - 1e-9)); }
    int Fallen() const { return count - Standing(); }
};

// An army with what has become of it.
struct Party {
    Army army;
    std::vector<Fighter> fighters;

    Troops Fallen() const;
    double Dealt() const;
    double ShareOf(const std::vector<Party>& side) const;  // of the damage that they have done together
};

// A fight between any number of armies on each side. Nothing in it is left to chance: in each round everybody strikes
// all enemies, each by his share of their health, until one side breaks. Whoever is attacked wins by holding out.
struct Fight {
    struct Rules {
        int rounds = 100;
        double attackersBreakAt = 0.4, defendersBreakAt = 0.4;  // shares of their health
    };
    Fight(const std::vector<Army>& attackers, const std::vector<Army>& defenders, const Rules& rules);

    std::vector<Party> attackers, defenders;
    bool isWon = false;                           // by the attackers
    double defendersLeft = 1;                     // share of their health
    std::vector<Ref<Msg::BattleProcess>> record;  // the first blows, each against its main target
};

bool IsFightingEffect(int effect);

}  // namespace server

#pragma once
#include "server/world/fights/Army.h"

namespace server {

// A stack of soldiers, a hero or a titan in a fight.
struct Fighter {
    enum Role { Soldiers, Hero, Titan };
    Role role = Soldiers;
    int id = 0, key = 0;  // id: of the hero, the titan or the kind of soldiers; key: number in the fight's record
    int unitType = 0, count = 1;
    double attack = 0, defence = 0, health = 0;  // values of one soldier, hero or titan
    MarchRules::Effects banes;                   // additional damage against each type of troops
    double left = 0, dealt = 0;  // left: remaining health of the whole stack; dealt: damage that the stack has done
    // `kills`: this fighter's share of the fallen enemies, dead or wounded. `dead`: own soldiers who died; the other
    // fallen ones are wounded.
    int kills = 0, dead = 0;

    int Standing() const { return static_cast<int>(std::ceil(left / health - 1e-9)); }
    int Fallen() const { return count - Standing(); }
};

// An army in a fight, with its losses.
struct Party {
    Army army;
    std::vector<Fighter> fighters;

    Troops Fallen() const;
    double Dealt() const;
    // Returns the party's share of the damage that the whole side has done.
    double ShareOf(const std::vector<Party>& side) const;
};

// A fight between any number of armies on each side. It has no random part. In each round every fighter strikes all
// enemies, in proportion to their health, until one side breaks. If neither side breaks, the defenders have won.
struct Fight {
    struct Rules {
        int rounds = 100;
        // A side gives up when only this share of its health is left.
        double attackersBreakAt = 0.4, defendersBreakAt = 0.4;
    };
    Fight(const std::vector<Army>& attackers, const std::vector<Army>& defenders, const Rules& rules);

    std::vector<Party> attackers, defenders;
    bool isWon = false;        // whether the attackers have won
    double defendersLeft = 1;  // share of the defenders' health that is left
    // The blows of the fight in their order, at most the first 60. A fighter strikes all enemies, but only the blow
    // against the enemy with the most health is recorded.
    std::vector<Ref<Msg::BattleProcess>> record;
};

bool IsFightingEffect(int effect);

}  // namespace server

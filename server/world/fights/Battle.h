#pragma once
#include "server/world/fights/Reports.h"

namespace server {

// Lets armies fight (see Fight), and takes the fallen soldiers out of their marches and cities. Some are only wounded.
class Battle {
public:
    struct Terms {
        Fight::Rules rules;
        // Whether it is a fight against a monster or a boss: players' soldiers are then only wounded, and neither kills
        // nor victories count in the players' statistics.
        bool isHunt = false;
        // Shares of the fallen soldiers who die; the others are wounded, or die if no hospital bed is free.
        double attackersDie = 0, defendersDie = 0;
    };
    // Lets `marches` fight against the defenders of `place`, and takes the losses from both sides. The first march is
    // that of the attackers' leader.
    Battle(World& world, const MapNode& place, std::vector<March*> marches, const Terms& terms);

    const Fight& Outcome() const { return fight_; }
    // Tells the players on both sides how the fight has ended, and sends them a report. Don't call it for monsters and
    // bosses, which have reports of their own. `loot`: what the attackers have taken, by kind of resource.
    void Announce(const std::vector<int64_t>& loot = {}) const;
    // Sends home the marches that held the place, if they have lost it or have no soldiers left.
    void SendGuardsHome() const;

private:
    void Suffer(Party& party, double shareThatDies, bool isHunt);
    void Count(const Party& party, bool isAttacker);
    Ref<Msg::BattleReportArmy> ReportSide(const std::vector<Party>& side) const;

    World& world_;
    MapNode place_;
    std::vector<March*> marches_;
    Fight fight_;
};

// Registers a function that is called after a fight, while the place is still as it was before.
using OnBattle =
    Registry<struct OnBattleList, void(World& world, const MapNode& place, const March& leader, const Fight& fight)>;

}  // namespace server

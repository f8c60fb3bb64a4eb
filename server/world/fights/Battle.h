#pragma once
#include "server/world/fights/Reports.h"

namespace server {

// A fight that really happens: those who fall leave their marches and cities, for the hospital or for good.
class Battle {
public:
    struct Terms {
        Fight::Rules rules;
        bool isHunt = false;                        // husks kill nobody, and it counts in no statistics
        double attackersDie = 0, defendersDie = 0;  // shares of the fallen; so do those who find no bed
    };
    // The leader's march first.
    Battle(World& world, const MapNode& place, std::vector<March*> marches, const Terms& terms);

    const Fight& Outcome() const { return fight_; }
    // Everybody gets the tip and the report of a battle between players. `loot` is by kind of resource.
    void Announce(const std::vector<int64_t>& loot = {}) const;
    void SendGuardsHome() const;  // the marches that have held the place, once they have lost it or nobody is left

private:
    void Suffer(Party& party, double shareThatDies, bool isHunt);
    void Count(const Party& party, bool isAttacker);
    Ref<Msg::BattleReportArmy> ReportSide(const std::vector<Party>& side) const;

    World& world_;
    MapNode place_;
    std::vector<March*> marches_;
    Fight fight_;
};

// The blows have been struck, and the place is still as it was.
struct OnBattle
    : Registry<OnBattle, void(World& world, const MapNode& place, const March& leader, const Fight& fight)> {
    using Registry::Registry;
};

}  // namespace server

// The alliances' buildings as nodes of the map. Only their guards defend them.
#include "gds/LeagueBuilding.h"
#include "gds/ServerConfig.h"
#include "rules/MapRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/territory/Estate.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

// Connects map nodes with the buildings in Structures. The methods find the building by the node's
// tile, since its alliance, durability and fire are kept there and not in the node.
class StructureNodes : public NodeKind {
public:
    StructureNodes() : NodeKind(MapRules::kAllianceBuildings) {}

    bool IsSeenFromAfar() const override { return true; }

    // The alliance's leader stands for the whole alliance as holder; 0 means that no building is
    // recorded on the tile.
    int64_t HolderOf(World& world, const MapNode& node) const override {
        const int64_t alliance = AllianceOf(world, node);
        return alliance == 0 ? 0 : Alliance(world, alliance).Leader();
    }

    void Describe(Player& viewer, const MapNode& node, Msg::WorldNodeData& seen) const override {
        seen.userId = 0;  // the building belongs to all members, not only to the leader
        const auto building = Structures::At(viewer.world, node.tile);
        // Burning is derived from the time at each view, so a node shown again after fireEnd no
        // longer has this state.
        if (building && building->fireEnd > viewer.Now()) seen.shipStates.push_back(MapRules::Burning);
    }

    std::vector<Army> Defenders(World& world, const MapNode& node) const override {
        static constexpr int kSettlers = 2;  // id of the settlers in the table NpcId
        std::vector<Army> armies;
        // Each id in node.marches must belong to an existing march, because the pointer is used
        // unchecked.
        for (const int64_t guard : node.marches) armies.push_back(Army::Of(world, *world.Peek<March>(guard)));
        // Without guards, the defenders are settlers, who don't fight.
        if (armies.empty()) armies.emplace_back().npc = kSettlers;
        return armies;
    }

    // Attacking is refused on the same condition as scouting: the building belongs to the player's
    // own alliance.
    void CheckAttack(Player& attacker, const MapNode& node, bool) const override { CheckScouting(attacker, node); }

    // Fights the guards. If the attackers win, each of their remaining soldiers takes a point of the building's
    // durability.
    void Attacked(World& world, MapNode node, const std::vector<March*>& attackers) const override {
        const Battle battle(world, node, attackers, {.attackersDie = 0.2, .defendersDie = 0.2});
        battle.Announce();
        // The guards leave whether they won or lost, and before Damage, which may remove the node.
        battle.SendGuardsHome();
        if (!battle.Outcome().isWon) return;
        // Sums all stacks of all attacking marches: two marches with 300 and 200 soldiers take 500
        // points.
        int64_t soldiers = 0;
        for (const March* march : attackers)
            for (const SoldierStack& stack : march->soldiers) soldiers += stack.count;
        // A copy, which stays valid even if Damage removes the building from the record. Throws if
        // no building stands on the tile.
        const Structure building = Structures::At(world, node.tile).value();
        Estate(world, building.alliance).Damage(building, soldiers);
    }

    void CheckScouting(Player& scout, const MapNode& node) const override {
        Require(!Welcomes(scout, node), "ErrorCode_TargetIsFriend");
    }

    void Scouted(World& world, const MapNode& node, Msg::SpyReport& report) const override {
        const Structure building = Structures::At(world, node.tile).value();
        report.ShipDefence = Estate(world, building.alliance).DurabilityOf(building);
        // fireEnd may be long past, or 0 after a repair, so the difference is kept from going
        // below 0.
        report.fireLeftTime = static_cast<int32_t>(std::max<int64_t>(0, building.fireEnd - world.Now()));
    }

    Garrison GarrisonOf(World&, const MapNode& node) const override {
        static constexpr int kSoldiersOnATile = 20'000;
        // The number of soldiers grows with the node's area: width 1 gives 20,000, width 3 gives
        // 180,000.
        return {ServerConfigManager::Instance()->GetLeagueGarrisonNumber(), kSoldiersOnATile * node.width * node.width};
    }

    bool Welcomes(Player& guest, const MapNode& node) const override {
        const int64_t alliance = AllianceOf(guest.world, node);
        // The test against 0 is needed because a player without an alliance also has the id 0 and
        // would otherwise match a tile without a building.
        return alliance != 0 && alliance == AllianceIdOf(guest.world, guest.uid);
    }

private:
    static int64_t AllianceOf(World& world, const MapNode& node) {
        const auto building = Structures::At(world, node.tile);
        return building ? building->alliance : 0;
    }
};

const StructureNodes structureNodes;

}  // namespace

}  // namespace server

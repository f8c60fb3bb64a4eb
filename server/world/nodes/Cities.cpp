// The players' cities as nodes of the map.
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/city/Wall.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

constexpr int kTwiceAsLong = 10000;
constexpr int kHurry = 2;  // attackers have no time to take more than half of what their soldiers can carry
constexpr std::pair<int, int> kSeenEffects[] = {{EffectId::BattleProtect, MapRules::Shielded},
                                                {EffectId::ScoutProtect, MapRules::Veiled},
                                                {EffectId::HiddenStores, MapRules::StoresHidden},
                                                {EffectId::Interference, MapRules::Disturbed}};

// Returns the resources that attackers can take, by kind.
std::vector<int64_t> Unprotected(Player& player) {
    City city(player);
    std::vector<int64_t> amounts(March::kCargoKinds);
    if (city.Effect(EffectId::HiddenStores) != 0) return amounts;
    for (int kind = 1; kind < March::kCargoKinds; ++kind)
        amounts[kind] = std::max<int64_t>(0, city.Resources().resources.at(kind) - city.SafeAmount(kind));
    return amounts;
}

// Moves resources from the city to the attackers, each at most half as much as its surviving soldiers can carry. A
// march takes the same share of every resource. Returns the sums by kind.
std::vector<int64_t> Plunder(Player& victim, const std::vector<March*>& attackers) {
    const std::vector<int64_t> there = Unprotected(victim);
    std::vector<int64_t> loads, loot(March::kCargoKinds);
    for (const March* march : attackers) loads.push_back(Army::Of(victim.world, *march).Load() / kHurry);
    const auto sum = [](const std::vector<int64_t>& amounts) { return std::reduce(amounts.begin(), amounts.end()); };
    const int64_t whole = std::max({sum(there), sum(loads), int64_t{1}});
    for (size_t i = 0; i < attackers.size(); ++i)
        for (int kind = 1; kind < March::kCargoKinds; ++kind) {
            const int64_t amount = there[kind] * loads[i] / whole;
            attackers[i]->cargo[kind] += amount;
            loot[kind] += amount;
        }
    City(victim).Pay(loot);
    return loot;
}

const Timer fireEnds("CityFireEnds", [](Player& player, int64_t) {
    Wall(player);
    ShowCity(player);
});

class Cities : public NodeKind {
public:
    Cities() : NodeKind({MapRules::City}) {}

    bool IsSeenFromAfar() const override { return true; }
    int64_t HolderOf(World&, const MapNode& city) const override { return city.owner; }

    void Describe(Player& viewer, const MapNode& node, Msg::WorldNodeData& seen) const override {
        World& world = viewer.world;
        const auto* base = world.Peek<Msg::PlayerBaseInfo>(node.owner);
        seen.level = base ? std::max(1, base->shipLv) : 1;
        const auto* wall = world.Peek<Msg::BridgeInfo>(node.owner);
        if (wall && wall->IsBurn && wall->EndBurnTime > world.Now()) seen.shipStates.push_back(MapRules::Burning);
        for (const auto& [effect, state] : kSeenEffects)
            if (Has(world, node, effect)) seen.shipStates.push_back(state);
        if (Has(world, node, EffectId::Interference)) seen.attackMarchTimeAddRatio = kTwiceAsLong;
    }

    std::vector<Army> Defenders(World& world, const MapNode& city) const override {
        Player owner(world, city.owner);
        std::vector armies{Army::AtHome(owner)};
        for (const int64_t guest : city.marches) armies.push_back(Army::Of(world, *world.Peek<March>(guest)));
        return armies;
    }

    void CheckAttack(Player& attacker, const MapNode& city, bool) const override {
        Require(!AreAllies(attacker.world, attacker.uid, city.owner), "ErrorCode_TargetIsFriend");
        Require(!Has(attacker.world, city, EffectId::BattleProtect), "ErrorCode_TargetProtected");
    }

    void Attacked(World& world, MapNode city, const std::vector<March*>& attackers) const override {
        Player victim(world, city.owner);
        const Battle battle(world, city, attackers, {.attackersDie = 0.4});
        const bool hasFallen = battle.Outcome().isWon;
        battle.Announce(hasFallen ? Plunder(victim, attackers) : std::vector<int64_t>());
        battle.SendGuardsHome();
        if (!hasFallen) return;
        SetOnFire(victim);
        fireEnds.Start(victim, 0, Wall(victim).EndBurnTime);
    }

    void CheckScouting(Player& scout, const MapNode& city) const override {
        CheckAttack(scout, city, false);
        Require(!Has(scout.world, city, EffectId::ScoutProtect), "ErrorCode_TargetProtected");
    }

    void Scouted(World& world, const MapNode& city, Msg::SpyReport& report) const override {
        Player owner(world, city.owner);
        std::ranges::transform(Unprotected(owner), report.RobotRSS.begin(),
                               [](int64_t amount) { return std::to_string(amount); });
        const Msg::BridgeInfo& wall = Wall(owner);
        report.ShipDefence = wall.CurDefence;
        report.fireLeftTime = wall.IsBurn ? static_cast<int32_t>(wall.EndBurnTime - world.Now()) : 0;
    }

    Garrison GarrisonOf(World& world, const MapNode& city) const override {
        Player owner(world, city.owner);
        return {ServerConfigManager::Instance()->GetLeagueGarrisonNumber(),
                City(owner).Effect(EffectId::DefenceSoldierScore)};
    }

private:
    static bool Has(World& world, const MapNode& city, int effect) {
        return EntryOf(world.Read<Msg::EffectList>(city.owner).effects, effect) != 0;
    }
};

const Cities cities;

}  // namespace

static const OnEffects cityChanges(ShowCity);
static const OnFireChanges cityBurns(ShowCity);

}  // namespace server

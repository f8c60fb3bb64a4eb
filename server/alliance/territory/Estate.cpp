/*
 * Keeps the record of alliance buildings and lets an alliance raise, damage, repair and remove its
 * own. Structures reads the shared record; an Estate filters it by alliance and works on copies,
 * so a change lasts only once Store, Raise or Remove writes it to the record. Durability is kept
 * as a value with its time and computed on demand. Raising and removing go through
 * Territory::Change, because the list of standing buildings decides who owns which land.
 */
#include "server/alliance/territory/Estate.h"

#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "rules/TerritoryRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Territory.h"
#include "server/city/City.h"
#include "server/world/map/Views.h"
#include "server/world/marches/March.h"

namespace server {

BIND(Structure, alliance, id, tile, created, placer, durability, since, fireEnd, returns)
BIND(Structures, standing, gone, newest)

static constexpr int kBuildingBurns = 30 * 60;  // seconds that a building burns after an attack

Ref<Ovren::GDS::LeagueBuilding> Structure::Row() const { return LeagueBuildingManager::Instance()->GetDataByID(id); }

// For a kind without range, right and top are less than left and bottom, so a loop over the
// square's tiles runs zero times.
MapRules::Square Structure::Land() const {
    const int range = TerritoryRules::RangeOf(id);
    return range > 0 ? tile.Around(range) : MapRules::Square{0, 0, -1, -1};
}

// Until the record exists, returns one shared empty list, so readers needn't handle a null
// pointer.
const Structures& Structures::Of(World& world) {
    static const Structures none;
    const Structures* stored = world.Peek<Structures>(0);
    return stored ? *stored : none;
}

// The tile serves as the key of a standing building. The result is a copy; changing it leaves the
// record as it was.
std::optional<Structure> Structures::At(World& world, MapTile tile) {
    const auto& standing = Of(world).standing;
    const auto found = std::ranges::find(standing, tile, &Structure::tile);
    return found == standing.end() ? std::nullopt : std::optional(*found);
}

// ---- The alliance's buildings

std::vector<Structure> Estate::All() const {
    // Filters a copy, so callers can remove buildings while they loop over the result. The order
    // of the record, oldest first, is kept.
    auto own = Structures::Of(world_).standing;
    std::erase_if(own, [this](const Structure& building) { return building.alliance != alliance_; });
    return own;
}

// Entries whose time has passed stay in `gone` until the next Remove clears them, so they are
// filtered out here too. At exactly `returns`, the kind is available again.
std::vector<Structure> Estate::Recovering() const {
    auto own = Structures::Of(world_).gone;
    std::erase_if(own,
                  [this](const Structure& was) { return was.alliance != alliance_ || was.returns <= world_.Now(); });
    return own;
}

int Estate::Count(int id) const { return static_cast<int>(std::ranges::count(All(), id, &Structure::id)); }

int Estate::TerritoryCount() const {
    return static_cast<int>(
        std::ranges::count_if(All(), [](const Structure& own) { return TerritoryRules::RangeOf(own.id) > 0; }));
}

// ---- Durability of a building

int Estate::MaxDurability(const Structure& building) const {
    const auto& techs = world_.Get<Msg::AllianceTecInfo>(alliance_).tech;
    // A tech that the alliance's record lacks counts as level 0.
    return TerritoryRules::MaxDurability(building.Row()->GetDurability(), kMapSize, [&](int id) {
        const auto* tech = techs.Find(id);
        return tech ? (*tech)->level : 0;
    });
}

// Both times are counted from `since`. After an attack at 1000, fireEnd is 2800; at 1600 the
// arguments are 600 seconds passed and 1800 seconds of fire. After a repair, fireEnd is 0 and the
// second argument is negative.
int Estate::DurabilityOf(const Structure& building) const {
    return TerritoryRules::DurabilityAfter(world_.Now() - building.since, building.fireEnd - building.since,
                                           building.durability, MaxDurability(building), *building.Row());
}

// Shows the node again when a fire ends. The building itself needs no change, because Burns
// compares fireEnd with the present time. If the building has gone meanwhile and the tile has no
// node, nothing happens.
static const Timer buildingCools("AllianceFireEnds", [](World& world, int64_t packed) {
    const auto point = static_cast<int32_t>(packed);
    if (const auto node = Atlas(world).At({TerritoryRules::PackedX(point), TerritoryRules::PackedY(point)}))
        ShowNode(world, *node);
});

void Estate::Damage(Structure building, int64_t amount) {
    // The present durability must be worked out before `since` and `fireEnd` are overwritten,
    // because it depends on both. With 5000 left, a damage of 1200 stores 3800; a damage of 5000
    // removes the building.
    const int64_t left = DurabilityOf(building) - amount;
    if (left <= 0) {
        Alliance(world_, alliance_).Log(Alliance::Event::Destroyed);
        return Remove(building, /*isDefeated=*/true);
    }
    building.durability = static_cast<int32_t>(left);
    building.since = world_.Now();
    building.fireEnd = world_.Now() + kBuildingBurns;
    buildingCools.Start(world_, TerritoryRules::Pack(building.tile.x, building.tile.y), building.fireEnd);
    Store(building);
}

void Estate::Repair(Structure building) {
    // The new maximum is stored together with the present time, and fireEnd = 0 puts out the fire
    // at once.
    building.durability = MaxDurability(building);
    building.since = world_.Now();
    building.fireEnd = 0;
    Store(building);
    Alliance(world_, alliance_).Tell();
}

// Replaces the record's entry on the same tile. The building must still be standing, because the
// search result is used without a check.
void Estate::Store(const Structure& building) {
    *std::ranges::find(world_.Get<Structures>(0).standing, building.tile, &Structure::tile) = building;
    ShowNode(world_, NodeFor(building));
}

// Returns the building's node on the map. If the map has none, because that part of it was restored from an older copy,
// returns a new node that isn't stored.
MapNode Estate::NodeFor(const Structure& building) const {
    return Atlas(world_).At(building.tile).value_or(NodeOf(building.id, building.tile));
}

// ---- Building and removing

MapNode Estate::NodeOf(int id, MapTile tile) {
    const auto row = LeagueBuildingManager::Instance()->GetDataByID(id);
    const int type = MapBuildingTypeManager::Instance()->GetDataByID(row->GetMapBuidlingType())->GetType();
    return {.tile = tile, .type = type, .cid = id, .level = 1, .width = row->GetWidth()};
}

void Estate::Raise(int id, MapTile tile, int64_t placer) {
    auto& all = world_.Get<Structures>(0);
    // Keeps creation times unique and rising even if several buildings are raised in one second:
    // if newest is 1000 and the time is also 1000, the building gets 1001. Appending to `standing`
    // therefore keeps it sorted by age.
    all.newest = std::max(all.newest + 1, static_cast<int32_t>(world_.Now()));
    Structure building{alliance_, id, tile, all.newest, placer};
    building.durability = MaxDurability(building);
    building.since = world_.Now();
    // The building is added inside the callback, so that Change can compare the land's owners
    // before and after.
    Territory::Change(world_, building.Land(), [&] { all.standing.push_back(building); });
    Atlas(world_).Put(NodeOf(id, tile));
    world_.PushToAll(Msg::AddAllianceMapBuilding{.allianceId = alliance_, .build = DescribeClaim(building)});
    TellMembers();
}

// `building` must not refer to an element of the record's lists, because it is still read after
// they have been changed. The copies that All and At return meet this.
void Estate::Remove(const Structure& building, bool isDefeated) {
    const MapNode node = NodeFor(building);
    // The guards are sent home while the node is still on the map. The loop runs over a copy of
    // the node.
    for (const int64_t guard : node.marches) GoHome(world_, world_.Get<March>(guard));
    Atlas(world_).Remove(node, isDefeated);
    auto& all = world_.Get<Structures>(0);
    Territory::Change(world_, building.Land(), [&] {
        std::erase_if(all.standing, [&](const Structure& other) { return other.tile == building.tile; });
    });
    std::erase_if(all.gone, [this](const Structure& was) { return was.returns <= world_.Now(); });
    // Beacons have no waiting time and can be placed again at once. Other kinds enter `gone` until
    // their restore time has passed.
    if (building.Row()->GetBuildType() != TerritoryRules::kBeacons)
        all.gone.emplace_back(building).returns = world_.Now() + building.Row()->GetRestoretime();
    world_.PushToAll(Msg::DeleteAllianceMapBuilding{.point = DescribeClaim(building)->point, .cid = building.id});
    TellMembers();
}

void Estate::Dissolve() {
    for (const Structure& building : All()) Remove(building);
}

// Runs after the list of standing buildings has changed, because the effects below are summed from
// that list. Bots' members are skipped.
void Estate::TellMembers() const {
    const Alliance alliance(world_, alliance_);
    for (const int64_t uid : alliance.Get().members)
        if (Player member(world_, uid); !IsNeighbour(world_, uid)) City(member).ChangeEffects([] {});
    alliance.Tell();
}

// Adds up the effects of the alliance's standing buildings; two buildings with the same effect add
// it twice.
static const EffectSource ofAllianceBuildings([](Player& player, EffectSums& sums) {
    for (const Structure& building : Estate(player.world, AllianceIdOf(player.world, player.uid)).All())
        sums.Add(building.Row()->GetEffectId());
});

// The count is taken once per alliance and captured, so filling in the info for a player needs no
// new search.
static const AllianceFact landHeld([](const Alliance& alliance) {
    const int count = Estate(alliance.Where(), alliance.Id()).TerritoryCount();
    return [count](Player&, Msg::AllianceInfo& seen) { seen.territoryCount = count; };
});

}  // namespace server

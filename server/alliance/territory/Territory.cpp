/*
 * Works out who owns each tile from the claims of the standing buildings; no owner is stored per
 * tile. A Territory is a snapshot of the claims near an area, in order of age, and the first claim
 * that holds a tile wins. Change takes one snapshot before and one after a change to the
 * buildings, and sends each viewer the differences. Players get the full state when they enter or
 * load a view, so the later messages carry only changes.
 */
#include "server/alliance/territory/Territory.h"

#include "gds/LeagueLand.h"
#include "rules/TerritoryRules.h"
#include "server/world/map/Views.h"

namespace server {

// A tile's border depends on the owners of its neighbours, so a change of owner can alter borders
// one tile outside the area.
static MapRules::Square WithNeighbouringTiles(const MapRules::Square& area) {
    return {area.left - 1, area.bottom - 1, area.right + 1, area.top + 1};
}

// Squares that don't overlap give a left greater than the right, or a bottom greater than the top;
// loops over such a square find no tiles.
static MapRules::Square SharedLand(const MapRules::Square& one, const MapRules::Square& other) {
    return {std::max(one.left, other.left), std::max(one.bottom, other.bottom), std::min(one.right, other.right),
            std::min(one.top, other.top)};
}

static Ref<Msg::AllianceTerritory> DescribeLand(Player& viewer, const Territory& land, MapTile tile) {
    return MakeRef(Msg::AllianceTerritory{
        .point = tile.For(viewer), .allianceId = land.OwnerOf(tile), .boundary = land.BoundaryOf(tile)});
}

// Cuts claims off at the map's edge and keeps those that reach the area or the tiles next to it.
// The claims keep the order of `standing`, oldest first, on which OwnerOf and Tiles rely.
Territory::Territory(World& world, const MapRules::Square& area) : area_(area) {
    for (const Structure& building : Structures::Of(world).standing)
        if (const auto land = SharedLand(building.Land(), {0, 0, kMapSize - 1, kMapSize - 1});
            land.Meets(WithNeighbouringTiles(area)))
            claims_.push_back({land, building.alliance});
}

// Reliable for tiles in the area and those directly beside it. Farther away, 0 may only mean that
// the claim wasn't collected.
int64_t Territory::OwnerOf(MapTile tile) const {
    for (const Claim& claim : claims_)
        if (claim.land.Holds(tile.x, tile.y)) return claim.alliance;
    return 0;
}

// Sets one bit for each side on which the neighbour has another owner or none, in the order of
// kSides. If the first and third sides differ, the result is 1 + 4 = 5. A tile without an owner
// has 0.
int Territory::BoundaryOf(MapTile tile) const {
    const int64_t owner = OwnerOf(tile);
    int bits = 0;
    for (int bit = 1; const auto [dx, dy] : TerritoryRules::kSides) {
        if (owner != 0 && OwnerOf({tile.x + dx, tile.y + dy}) != owner) bits |= bit;
        bit *= 2;
    }
    return bits;
}

std::vector<MapTile> Territory::Tiles() const {
    std::vector<MapTile> tiles;
    for (auto claim = claims_.begin(); claim != claims_.end(); ++claim) {
        const MapRules::Square land = SharedLand(claim->land, area_);
        for (int x = land.left; x <= land.right; ++x)
            for (int y = land.bottom; y <= land.top; ++y)
                if (std::none_of(claims_.begin(), claim, [=](const Claim& older) { return older.land.Holds(x, y); }))
                    tiles.push_back({x, y});
    }
    return tiles;
}

// Returns each alliance that owns part of the node's footprint once. Unclaimed tiles add nothing,
// so the list may be empty.
std::vector<int64_t> Territory::OwnersOf(World& world, const MapNode& node) {
    const Territory land(world, node.Footprint());
    std::vector<int64_t> owners;
    for (const MapTile tile : land.Tiles())
        if (std::ranges::count(owners, land.OwnerOf(tile)) == 0) owners.push_back(land.OwnerOf(tile));
    return owners;
}

void Territory::Change(World& world, const MapRules::Square& area, const std::function<void()>& change) {
    const MapRules::Square touched = WithNeighbouringTiles(area);
    // Must be built before change() runs, because it copies the claims. `touched` is one tile
    // wider than the area, and the constructor looks one tile further, so borders at the edge come
    // out right.
    const Territory before(world, touched);
    change();
    const Territory after(world, touched);
    MapView::ForEach(world, [&](Player& viewer, const MapView& view) {
        Msg::DelAllianceTerritory lost;
        for (const MapTile tile : before.Tiles())
            if (view.near.Holds(tile.x, tile.y) && after.OwnerOf(tile) != before.OwnerOf(tile))
                // The old border lines are removed even if another alliance has taken the tile, because each alliance
                // has lines of its own colour.
                lost.point.push_back(tile.For(viewer));
        Msg::UpdateAllianceTerritory changed;
        // A tile can keep its owner and still get a new border, when the tile next to it changes
        // hands.
        for (const MapTile tile : after.Tiles())
            if (view.near.Holds(tile.x, tile.y) &&
                (after.OwnerOf(tile) != before.OwnerOf(tile) || after.BoundaryOf(tile) != before.BoundaryOf(tile)))
                changed.territory.push_back(DescribeLand(viewer, after, tile));
        // A tile that passes from one alliance to another is in both messages. The removal goes
        // first, so that it doesn't erase the new border.
        if (!lost.point.empty()) viewer.Push(lost);
        if (!changed.territory.empty()) viewer.Push(changed);
    });
    // The actions run after the change, so they see the new owners.
    for (const auto& action : OnLandChanges::All()) action(world, area);
}

// Both ends of a tier's range are included. Returns null if no tier fits the number of buildings
// that claim land.
Ref<Ovren::GDS::LeagueLand> LandTierOf(World& world, int64_t alliance) {
    const int count = Estate(world, alliance).TerritoryCount();
    for (const auto& [id, tier] : LeagueLandManager::Instance()->GetAllDataDict())
        if (tier->GetMinNum() <= count && count <= tier->GetMaxNum()) return tier;
    return nullptr;
}

// Turns the ratio into percent: 0.25 gives 25. Without a tier, the rate is 0.
int TaxRateOf(World& world, int64_t alliance) {
    const auto tier = LandTierOf(world, alliance);
    return tier ? tier->GetTaxRatio() * 100 : 0;
}

// Packs the tile without regard to a viewer, so that one message can go to all players.
Ref<Msg::AllianceMapBuilding> DescribeClaim(const Structure& building) {
    return MakeRef(Msg::AllianceMapBuilding{.point = TerritoryRules::Pack(building.tile.x, building.tile.y),
                                            .createTS = building.created,
                                            .cid = building.id});
}

// Sends all owned tiles in view with their borders, the state to which the messages from Change
// then apply.
static const ViewPart landInView([](Player& viewer, const MapView& view, Msg::S2CWorldGet& seen) {
    const Territory land(viewer.world, view.near);
    for (const MapTile tile : land.Tiles()) seen.territory.push_back(DescribeLand(viewer, land, tile));
});

// Sends a player who enters the buildings of all alliances, grouped by alliance. From then on, the
// messages from Raise and Remove keep this list up to date.
static const OnEnter landOfTheWorld([](Player& player) {
    std::map<int64_t, Msg::AllianceMapBuildingInfo> ofAlliances;
    for (const Structure& building : Structures::Of(player.world).standing)
        ofAlliances[building.alliance].buildings.push_back(DescribeClaim(building));
    Msg::AllianceMapBuildingList list;
    for (auto& [alliance, info] : ofAlliances) {
        info.allianceId = alliance;
        list.buildingInfo.push_back(MakeRef<Msg::AllianceMapBuildingInfo>(std::move(info)));
    }
    player.Push(list);
});

}  // namespace server

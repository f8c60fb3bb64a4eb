#include "server/world/map/Atlas.h"

#include "gds/MapBuildingType.h"
#include "gds/ServerConfig.h"
#include "rules/Terrain.h"
#include "server/world/map/Views.h"
#include "server/world/map/Wilds.h"
#include "server/world/marches/March.h"

namespace server {

BIND(MapTile, x, y)
BIND(MapNode, tile, type, cid, level, width, owner, stock, until, isWild, marches)

namespace {

using MapRules::Square;

// In tiles: kSectorSide is a sector's width and height, kWidestReach the largest distance from a node's `tile` to its
// edge.
constexpr int kSectorSide = 60, kWidestReach = 3;
constexpr int kMonsterReturns = 10 * 60;  // seconds until a new monster appears in place of a killed one
constexpr int kAttemptsToGrow = 8;
constexpr int kFarthestLevel = 6;  // a place on level ground is preferred if it is at most so many tiles away

// The state of a patch from which at least one node has been removed. A patch is a small square of the map on which
// nodes such as monsters grow by themselves, one after the other; see Wilds. `generation` counts the earlier nodes of
// the patch. `isBare` is true until the next one has grown. `strength` is that of the player who lives here (see
// Atlas::SetStrength); 0 means nobody.
struct UsedPatch {
    int32_t patch = 0, generation = 0, strength = 0;
    bool isBare = false;
    BOUND_RECORD(UsedPatch)
};
BIND(UsedPatch, patch, generation, isBare, strength)

// A square part of the map. Each part has one record, which holds its stored nodes and used patches.
struct MapSector {
    std::vector<MapNode> nodes;
    std::vector<UsedPatch> patches;
    BOUND_RECORD(MapSector)
};
BIND(MapSector, nodes, patches)

int64_t KeyOf(MapTile tile) { return tile.x * kMapSize + tile.y; }
MapTile TileOfKey(int64_t key) { return {static_cast<int32_t>(key / kMapSize), static_cast<int32_t>(key % kMapSize)}; }
int64_t SectorOf(MapTile tile) { return KeyOf({tile.x / kSectorSide, tile.y / kSectorSide}); }

Square OnTheMap(const Square& area, int margin = 0) {
    return {std::max(0, area.left - margin), std::max(0, area.bottom - margin),
            std::min(kMapSize - 1, area.right + margin), std::min(kMapSize - 1, area.top + margin)};
}

UsedPatch UseOf(World& world, MapTile tile) {
    const int patch = Wilds::PatchOf(tile);
    if (const MapSector* sector = world.Peek<MapSector>(SectorOf(tile)))
        for (const UsedPatch& used : sector->patches)
            if (used.patch == patch) return used;
    return {.patch = patch};
}

void Store(World& world, MapTile tile, const UsedPatch& use) {
    auto& patches = world.Get<MapSector>(SectorOf(tile)).patches;
    std::erase_if(patches, [&](const UsedPatch& other) { return other.patch == use.patch; });
    patches.push_back(use);
}

int64_t SecondsToReturn(const MapNode& node) {
    const auto config = ServerConfigManager::Instance();
    if (node.type == MapRules::Deposit) return config->GetCollectPointResetTime();
    return node.type == MapRules::Boss ? config->GetRefreshTime() * 60 : kMonsterReturns;
}

const Timer patchGrows("PatchGrows", [](World& world, int64_t key) {
    const MapTile tile = TileOfKey(key);
    UsedPatch use = UseOf(world, tile);
    use.isBare = false;
    // The nodes of a patch follow each other in a fixed order, each at a place of its own (see Wilds::Grow). Skips
    // those whose place is covered by a city or another building.
    for (int attempt = 0; attempt < kAttemptsToGrow; ++attempt, ++use.generation) {
        Store(world, tile, use);
        for (const MapNode& node : Atlas(world).In(Wilds::SquareOf(tile)))
            if (node.isWild) return ShowNode(world, node);
    }
});

void AwaitEnd(World& world, const MapNode& node);

// Removes a node whose time, `until`, is over. If a march is at the node or on its way to it, the node stays for
// kMonsterReturns more seconds.
const Timer nodeEnds("NodeEnds", [](World& world, int64_t key) {
    auto node = Atlas(world).At(TileOfKey(key));
    if (!node || node->until != world.Now()) return;
    if (!IsSoughtAfter(world, *node)) return Atlas(world).Remove(*node);
    node->until += kMonsterReturns;
    Atlas(world).Put(*node);
    AwaitEnd(world, *node);
});

void AwaitEnd(World& world, const MapNode& node) { nodeEnds.Start(world, KeyOf(node.tile), node.until); }

struct AllLandmarks {
    AllLandmarks() {
        for (const auto& source : Landmarks::All()) std::ranges::copy(source(), std::back_inserter(nodes));
    }
    std::vector<MapNode> nodes;
};

}  // namespace

MapTile MapTile::Of(const Ref<Msg::WPoint>& point) {
    Require(point && Square{0, 0, kMapSize - 1, kMapSize - 1}.Holds(point->x, point->y), "ErrorCode_NoSuchThing");
    return {point->x, point->y};
}

Ref<Msg::WPoint> MapTile::For(Player& viewer) const {
    return MakeRef(Msg::WPoint{.serverId = viewer.Read<Msg::PlayerInfo>().point->serverId, .x = x, .y = y});
}

MapNode MapNode::Make(int type, int cid, int level, int64_t stock) {
    MapNode node{.type = type, .cid = cid, .level = level, .stock = stock};
    for (const auto& [id, row] : MapBuildingTypeManager::Instance()->GetAllDataDict()) {
        if (row->GetType() != type) continue;
        node.width = std::max(1, row->GetLength());
        break;
    }
    return node;
}

// ---- Finding nodes and free land

std::vector<MapNode> Atlas::BuiltIn(const Square& area) {
    std::vector<MapNode> nodes;
    const Square wider = OnTheMap(area, kWidestReach);
    for (int x = wider.left / kSectorSide; x <= wider.right / kSectorSide; ++x)
        for (int y = wider.bottom / kSectorSide; y <= wider.top / kSectorSide; ++y)
            if (const MapSector* sector = world_.Peek<MapSector>(KeyOf({x, y})))
                for (const MapNode& node : sector->nodes) {
                    if (!node.Footprint().Meets(area)) continue;
                    // Leaves out marches that no longer exist, or whose record is damaged. The node may still list such
                    // marches if this part of the map was restored from an older copy.
                    std::erase_if(nodes.emplace_back(node).marches,
                                  [this](int64_t march) { return !world_.Peek<March>(march); });
                }
    for (const MapNode& landmark : world_.Unsaved<AllLandmarks>().nodes)
        if (landmark.Footprint().Meets(area) && std::ranges::count(nodes, landmark.tile, &MapNode::tile) == 0)
            nodes.push_back(landmark);
    return nodes;
}

std::vector<MapNode> Atlas::In(const Square& area) {
    std::vector<MapNode> nodes;
    std::vector<Square> covered;
    for (const MapNode& built : BuiltIn(OnTheMap(area, Wilds::kPatchSide))) {
        if (built.Footprint().Meets(area)) nodes.push_back(built);
        // A patch has only one node at a time. An earlier version may have stored it at another place than Wilds says.
        covered.push_back(built.isWild ? Wilds::SquareOf(built.tile) : built.Footprint());
    }
    const Wilds& wilds = world_.Unsaved<Wilds>();
    const Square inside = OnTheMap(area), first = Wilds::SquareOf({inside.left, inside.bottom});
    for (int x = first.left; x <= inside.right; x += Wilds::kPatchSide)
        for (int y = first.bottom; y <= inside.top; y += Wilds::kPatchSide) {
            const UsedPatch use = UseOf(world_, {x, y});
            const auto wild = use.isBare ? std::nullopt : wilds.Grow({x, y}, use.generation, use.strength);
            if (!wild) continue;
            const Square place = wild->Footprint();
            if (place.Meets(area) && std::ranges::none_of(covered, [&](const Square& by) { return by.Meets(place); }))
                nodes.push_back(*wild);
        }
    return nodes;
}

std::optional<MapNode> Atlas::At(MapTile tile) {
    for (const MapNode& node : In(tile.Around(0)))
        if (node.tile == tile) return node;
    return std::nullopt;
}

std::optional<MapNode> Atlas::Now(const MapNode& before) {
    const auto node = At(before.tile);
    return node && node->IsSameAs(before) ? node : std::nullopt;
}

bool Atlas::IsFree(const Square& area, std::optional<MapTile> apartFrom) {
    return MapRules::IsOpenLand(kMapSize, area) &&
           std::ranges::all_of(In(area), [&](const MapNode& node) { return node.tile == apartFrom; });
}

MapTile Atlas::FreeNear(MapTile tile, int width) {
    std::optional<MapTile> uneven;  // the nearest free place on a cliff or in the water
    for (int ring = 0; ring < kMapSize && !(uneven && ring > kFarthestLevel); ++ring)
        for (int x = -ring; x <= ring; ++x)
            for (int y = -ring; y <= ring; y += std::abs(x) == ring ? 1 : 2 * ring) {
                const MapTile place{tile.x + x, tile.y + y};
                const Square area = MapRules::Footprint(place.x, place.y, width);
                const bool isLevel = Terrain::GroundOf(area) == Terrain::Ground::Level;
                if ((!isLevel && uneven) || !IsFree(area)) continue;
                if (isLevel) return place;
                uneven = place;
            }
    if (uneven) return *uneven;
    throw Refusal("ErrorCode_PlaceTaken");
}

// ---- Adding and removing nodes

void Atlas::Put(const MapNode& node, bool isCityMove) {
    auto& nodes = world_.Get<MapSector>(SectorOf(node.tile)).nodes;
    const auto stored = std::ranges::find(nodes, node.tile, &MapNode::tile);
    (stored == nodes.end() ? nodes.emplace_back() : *stored) = node;
    ShowNode(world_, node, isCityMove);
}

void Atlas::Remove(const MapNode& node, bool isDefeated) {
    std::erase_if(world_.Get<MapSector>(SectorOf(node.tile)).nodes,
                  [&](const MapNode& stored) { return stored.tile == node.tile; });
    if (node.isWild) {
        UsedPatch use = UseOf(world_, node.tile);
        ++use.generation;
        use.isBare = true;
        Store(world_, node.tile, use);
        patchGrows.Start(world_, KeyOf(node.tile), world_.Now() + SecondsToReturn(node));
    }
    HideNode(world_, node, isDefeated);
    for (const MapNode& uncovered : In(node.Footprint())) ShowNode(world_, uncovered);
}

void Atlas::SetStrength(MapTile tile, int strength) {
    UsedPatch use = UseOf(world_, tile);
    if (use.strength == strength) return;
    const auto findWild = [&] {
        auto nodes = In(Wilds::SquareOf(tile));
        std::erase_if(nodes, [](const MapNode& node) { return !node.isWild; });
        return nodes;
    };
    if (std::ranges::any_of(findWild(), [&](const MapNode& node) { return IsSoughtAfter(world_, node); })) return;
    use.strength = strength;
    Store(world_, tile, use);
    for (const MapNode& node : findWild()) ShowNode(world_, node);
}

MapNode Atlas::CallUp(MapNode node, MapTile near) {
    node.tile = FreeNear(near, node.width);
    if (node.until == 0) node.until = world_.Now() + ServerConfigManager::Instance()->GetRefreshTime() * 60;
    Put(node);
    AwaitEnd(world_, node);
    return node;
}

}  // namespace server

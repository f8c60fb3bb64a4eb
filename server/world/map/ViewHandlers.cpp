// What players see of the map.
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Views.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

struct MapViews {
    std::map<int64_t, MapView> ofPlayers;
};

// How much of the map a player sees at one zoom level. The map is divided into blocks, which are `blockScale` times as
// wide and high as at the nearest zoom level. The player sees all nodes up to `near` tiles from the middle of the
// camera's block, and nodes that are seen from afar, such as cities, up to `far` tiles from it. That covers the screen
// wherever in the block the camera is. If `near` is -1, only nodes that are seen from afar are shown.
struct Zoom {
    int blockScale, near, far;
};

Zoom ZoomOf(int viewLevel) {
    switch (viewLevel) {
        case 2: return {4, 42, 42};
        case 3: return {9, 73, 180};
        case 4: return {16, -1, 360};
        default: return {1, 18, 18};
    }
}

void Aim(MapView& view, MapTile tile, int viewLevel) {
    const Zoom zoom = ZoomOf(viewLevel);
    const int width = MapRules::kBlockWidth * zoom.blockScale, height = MapRules::kBlockHeight * zoom.blockScale;
    const MapTile middle{tile.x / width * width + width / 2, tile.y / height * height + height / 2};
    view.near = zoom.near < 0 ? MapTile{-kMapSize, -kMapSize}.Around(0) : middle.Around(zoom.near);
    view.far = middle.Around(zoom.far);
}

// Describes the node, or returns nothing if this fails. So a player's damaged record only hides that player's city from
// others.
Ref<Msg::WorldNodeData> TryToDescribe(Player& viewer, const MapNode& node) {
    Ref<Msg::WorldNodeData> look;
    viewer.world.Attempt(&NodeKind::Of(node), node.owner, [&] { look = DescribeNode(viewer, node); });
    return look;
}

enum Marker { kOwnCity = 1, kAlly = 2, kAlliesLeader = 3, kOwnTroops = 4 };  // kinds of markers on the mini map

}  // namespace

MapView* MapView::Of(Player& player) {
    auto& views = player.world.Unsaved<MapViews>().ofPlayers;
    const auto found = views.find(player.uid);
    return found == views.end() || !player.IsOnline() ? nullptr : &found->second;
}

void MapView::ForEach(World& world, const std::function<void(Player&, const MapView&)>& action) {
    for (const auto& [uid, view] : world.Unsaved<MapViews>().ofPlayers)
        if (Player viewer(world, uid); viewer.IsOnline()) world.Attempt(uid, [&] { action(viewer, view); });
}

bool MapView::Shows(const MapNode& node) const {
    return (NodeKind::Of(node).IsSeenFromAfar() ? far : near).Meets(node.Footprint());
}

void ShowNode(World& world, const MapNode& node, bool isCityMove) {
    MapView::ForEach(world, [&](Player& viewer, const MapView& view) {
        if (view.Shows(node))
            viewer.Push(Msg::PushWorldNodeUpdate{.node = DescribeNode(viewer, node), .isCityMove = isCityMove});
    });
}

void HideNode(World& world, const MapNode& node, bool isDefeated) {
    MapView::ForEach(world, [&](Player& viewer, const MapView& view) {
        if (view.Shows(node))
            viewer.Push(
                Msg::WorldNodeDel{.point = node.tile.For(viewer),
                                  .Reason = isDefeated ? Msg::WorldObjDelReason::Dead : Msg::WorldObjDelReason::Sys});
    });
}

void ChangeLooks(World& world, const std::function<void()>& change) {
    struct Seen {
        MapNode node;
        int64_t viewer;
        Ref<Msg::WorldNodeData> look;
    };
    std::map<std::pair<int, int>, Seen> inView;
    MapView::ForEach(world, [&](Player& viewer, const MapView& view) {
        for (const MapNode& node : Atlas(world).BuiltIn(view.far)) {
            const auto [seen, isNew] = inView.try_emplace({node.tile.x, node.tile.y});
            if (isNew) seen->second = {node, viewer.uid, TryToDescribe(viewer, node)};
        }
    });
    change();
    for (const auto& [tile, seen] : inView) {
        Player viewer(world, seen.viewer);
        const auto node = Atlas(world).Now(seen.node);
        if (node && seen.look && *DescribeNode(viewer, *node) != *seen.look) ShowNode(world, *node);
    }
}

bool IsSoughtAfter(World& world, const MapNode& node) {
    return std::ranges::any_of(March::All(world), [&](const March* march) {
        return march->target.tile == node.tile && march->state != Msg::MarchState::Return;
    });
}

static const Handler onWorldGet(RouteName::WorldGet, [](Player& player, const Msg::C2SWorldGet& request) {
    Require(bool(request.point), "ErrorCode_NoSuchThing");
    if (!MapView::Of(player)) {
        SettleNeighbours(player.world);
        OnMapOpened::Run(player);
    }
    // The middle of the camera's view may lie beyond the edge of the map. The server then uses the nearest tile on the
    // map as the middle.
    const MapTile tile{std::clamp(request.point->x, 0, kMapSize - 1), std::clamp(request.point->y, 0, kMapSize - 1)};
    const MapView* before = MapView::Of(player);
    MapView view = before ? *before : MapView{};
    Aim(view, tile, request.viewLv);

    Msg::S2CWorldGet seen{.timeStamp = player.Now(), .point = MapTile{request.point->x, request.point->y}.For(player)};
    Atlas atlas(player.world);
    const auto show = [&](const MapNode& node) {
        if (const auto look = TryToDescribe(player, node)) seen.nodes.push_back(look);
    };
    for (const MapNode& node : atlas.In(view.near))
        if (!NodeKind::Of(node).IsSeenFromAfar()) show(node);
    for (const MapNode& node : atlas.BuiltIn(view.far))
        if (NodeKind::Of(node).IsSeenFromAfar()) show(node);
    ViewPart::RunAll(player.world, player.uid, player, view, seen);
    // The stored views aren't reset if this transaction fails and is repeated. So the view is stored only after all
    // parts above have succeeded; otherwise the repetition would find the map already open.
    player.world.Unsaved<MapViews>().ofPlayers[player.uid] = view;
    return seen;
});

static void CloseMap(Player& player) { player.world.Unsaved<MapViews>().ofPlayers.erase(player.uid); }

static const OnEnter beginsInTheCity(CloseMap);
static const Handler onWorldLevel(RouteName::WorldLevel,
                                  [](Player& player, const Msg::C2SWorldLevel&) { CloseMap(player); });

static const Handler onWorldGetDetail(RouteName::WorldGetDetail,
                                      [](Player& player, const Msg::C2SWorldGetDetail& request) {
    const MapTile tile = MapTile::Of(request.point);
    Msg::S2CWorldGetDetail detail{.point = tile.For(player)};
    if (const auto node = Atlas(player.world).At(tile)) NodeKind::Of(*node).Detail(player, *node, detail);
    return detail;
});

static const Handler onC2SSmallMapGet([](Player& player, const Msg::C2SSmallMapGet&) {
    World& world = player.world;
    const auto marches = March::All(world);
    Msg::S2CSmallMapGet seen;
    const auto mark = [&](Marker marker, MapTile tile) {
        const bool isAttacked = std::ranges::any_of(marches, [&](const March* march) {
            return march->type == Msg::MarchType::Battle && march->IsOutbound() && march->to == tile;
        });
        seen.node.push_back(
            MakeRef(Msg::SmallMapData{.nodeType = marker, .point = tile.For(player), .isBattle = isAttacked}));
    };
    mark(kOwnCity, HomeOf(world, player.uid));
    if (const int64_t id = AllianceIdOf(world, player.uid); id != 0) {
        const Alliance alliance(world, id);
        const int64_t leader = alliance.Leader();
        for (const int64_t ally : alliance.Get().members)
            if (ally != player.uid) mark(ally == leader ? kAlliesLeader : kAlly, HomeOf(world, ally));
    }
    for (const March* march : marches)
        if (march->owner == player.uid && march->state == Msg::MarchState::Occupy) mark(kOwnTroops, march->to);
    MiniMapPart::RunAll(player.world, player.uid, player, seen);
    return seen;
});

}  // namespace server

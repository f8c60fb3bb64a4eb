/*
 * Turns the server's node data into views on the map. AddToCacheNodeData files a node in
 * `cacheNodeData` under its tile's key; a whole response queues keys in `createCacheList`, and
 * CenterPointUpdate queues the close nodes that lack a view in `firstCreateCacheList`. OnUpdate
 * works through these queues with a budget per frame, and CreateOvrenEntity enters the new view in
 * `worldNodesInfo` under the tiles that it covers. DeleteWorldNode undoes this, but moves a node
 * whose view must stay to `delayDeleteNodeData`. Listen has to be called before the queues are
 * worked off and the camera is followed.
 */
#include "world/map/nodes/WorldNodeCacheManager.h"

#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "gds/MapBuildingType.h"
#include "net/ModelManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/model/WorldItemModel.h"

namespace {

struct LevelBudget {
    // Nodes in a rhombus around the camera's tile have a HUD. It reaches this many tiles up and down, and two thirds as
    // many to each side.
    int reach;
    // Becomes `CreatePerFrame` through ResetCreateCount.
    int viewsEachFrame;
};

LevelBudget BudgetOf(ViewLevel level) {
    switch (level) {
        case ViewLevel::A2: return {30, 25};
        case ViewLevel::A3: return {150, 30};
        case ViewLevel::A4: return {300, 5};
        default: return {14, 5};
    }
}

template <class Found>
Found FindByKey(const std::unordered_map<int, Found>& all, int key) {
    // Uses find, because operator[] would insert an empty entry for a missing key.
    const auto found = all.find(key);
    return found == all.end() ? nullptr : found->second;
}

std::vector<int> CoveredKeys(const NodeData& node) {
    const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(node.ServerData->type);
    // Nodes without a table row count as one tile.
    if (!row || row->GetLength() <= 1) return {node.nodeDataKey};
    auto keys = MapGridManager::ServerdPoint2Keys(node.ServerData->point, row->GetLength(), true);
    // Tiles beyond the map's edge have no key of their own, so they must not get into
    // `worldNodesInfo`.
    std::erase(keys, MapGridManager::InValidGrid);
    return keys;
}

bool HasRelationColor(GameDataType kind) {
    using enum GameDataType;
    // The range test relies on the order of the enum's values from World_Alliance_1 to
    // World_Alliance_3.
    return kind == Chapter_Main_City || kind == World_SuperResource || kind == Resource ||
           (kind >= World_Alliance_1 && kind <= World_Alliance_3);
}

}  // namespace

void WorldNodeCacheManager::Init() {
    Clear();
    nodeCacheA2 = ServerNodeCache(2);  // removes the stored nodes, which may belong to another player's kingdom
    nodeCacheA3 = ServerNodeCache(3);
}

void WorldNodeCacheManager::Listen() {
    // Unregistering first keeps a second call from running CenterPointUpdate twice for each
    // change.
    OvrenEventManager::UnRegisterMessage(EventName::CenterChange, this, &WorldNodeCacheManager::CenterPointUpdate);
    OvrenEventManager::RegisterMessage(EventName::CenterChange, this, &WorldNodeCacheManager::CenterPointUpdate);
    OvrenUpdateManager::Instance()->AddListener(this);
}

// ---- Updates from the server ----

void WorldNodeCacheManager::CacheWorldNode(const Msg::S2CWorldGet& curData) {
    // Old keys may belong to nodes that the response lacks. The queues are filled again below, by
    // AddToCacheNodeData and CenterPointUpdate.
    createCacheList.clear();
    firstCreateCacheList.clear();
    for (const auto& serverData : curData.nodes)
        if (const auto node = AddToCacheNodeData(serverData, /*add=*/false)) node->IsWorldGet = true;

    // Nodes of the response were marked with IsWorldGet above; the others go. If A and B arrive
    // while B and C are known, A is added, B updated and C deleted. The exchange also resets the
    // mark for the next response. Keys are collected first, because DeleteWorldNode erases from
    // the map that this loop walks through.
    std::vector<int> deleteKeys;
    for (const auto& [key, node] : cacheNodeData)
        if (!std::exchange(node->IsWorldGet, false)) deleteKeys.push_back(key);
    for (const int key : deleteKeys) DeleteWorldNode(key, /*serverDel=*/false);
    CenterPointUpdate();
    onChanged();
}

void WorldNodeCacheManager::UpdateOvrenEntity(const Ref<Msg::WorldNodeData>& serverData, bool bFlyIn) {
    if (GetDelayNodeData(MapGridManager::GridPoint2Key(serverData->point))) OvrenDebug::LogError("data already die!!");
    // A new node is also queued here, although its view is made below. When its turn comes,
    // CreateOvrenEntity finds the view and returns false.
    const auto node = AddToCacheNodeData(serverData, /*add=*/true);
    if (!node) return;
    if (node->ovren) return onChanged();
    // CenterPointUpdate sets this flag for all nodes, but runs only when the centre changes or a
    // whole response arrives, so a single node gets it here.
    node->SetIsInRectRange(IsInRectangle(serverData->point->x, serverData->point->y));
    CreateOvrenEntity(*node, bFlyIn);
}

// Returns null only for a tile outside the map. `add` is true for a node that came on its own: if
// it is known already, its data is updated but it is not queued.
Ref<NodeData> WorldNodeCacheManager::AddToCacheNodeData(const Ref<Msg::WorldNodeData>& serverData, bool add) {
    const int key = MapGridManager::GridPoint2Key(serverData->point);
    if (key < 0) {
        OvrenDebug::LogWarning("A node lies outside the map: " + Msg::ToString(*serverData));
        return nullptr;
    }
    // If another node now stands on the tile, such as a stronger husk, removes the old one, because its view can't show
    // the new one.
    const auto kindOf = [](const Msg::WorldNodeData& node) { return std::pair(node.type, node.cid); };
    // A node of the same type but with another cid also counts as a different one, and is made
    // anew below.
    if (const auto old = GetNodeData(key); old && kindOf(*old->ServerData) != kindOf(*serverData))
        DeleteWorldNode(key, false);

    // Looked up again, because the deletion above may have emptied the entry.
    auto node = GetNodeData(key);
    if (!node) {
        node = cacheNodeData[key] = MakeRef<NodeData>();
        node->InitData(serverData, key);
        createCacheList.push_back(key);
        return node;
    }
    node->UpdateData(serverData, add);
    if (add) return node;
    createCacheList.push_back(key);
    if (const auto world = WorldMapManager::Instance(); world && node->ovren) world->UpdateEntityShowType(*node->ovren);
    return node;
}

void WorldNodeCacheManager::DeleteWorldNode(const Msg::WPoint& point, bool serverDel) {
    DeleteWorldNode(MapGridManager::GridPoint2Key(point), serverDel);
}

void WorldNodeCacheManager::DeleteWorldNode(int key, bool serverDel) {
    const auto node = GetNodeData(key);
    if (!node) return;
    // Another node's view may have taken over some of these tiles since, so only entries that
    // still point to this node's view are erased.
    for (const int covered : CoveredKeys(*node))
        if (GetOvrenEntity(covered) == node->ovren) worldNodesInfo.erase(covered);
    // True means that the view stays for now, so the node must stay reachable for
    // DeleteAfterBattle.
    if (node->RemoveOvrenEntity(serverDel)) {
        // Removes the node that was beaten on this tile before, if its defeat is still being shown.
        DeleteAfterBattle(key);
        delayDeleteNodeData[key] = node;
    }
    cacheNodeData.erase(key);
    onChanged();
}

void WorldNodeCacheManager::DeleteAfterBattle(int key) {
    // Extracting takes the node out of the map but keeps it alive until the end of this method.
    // Without a beaten node on the tile, nothing happens and no signal is sent.
    const auto beaten = delayDeleteNodeData.extract(key);
    if (!beaten) return;
    beaten.mapped()->DelayRecycle();
    onChanged();
}

// Sends no onChanged, and keeps the stored responses for A2 and A3, which Init replaces itself.
void WorldNodeCacheManager::Clear() {
    cacheNodeData.clear();
    delayDeleteNodeData.clear();
    worldNodesInfo.clear();
    createCacheList.clear();
    firstCreateCacheList.clear();
}

// ---- Making views ----

void WorldNodeCacheManager::ResetCreateCount(ViewLevel level) { CreatePerFrame = BudgetOf(level).viewsEachFrame; }

void WorldNodeCacheManager::OnUpdate() {
    // One queue is served per frame. `createCacheList` waits until no close node is left, even if
    // the last close ones did not use up the budget.
    CreateEntityInFrame(firstCreateCacheList.empty() ? createCacheList : firstCreateCacheList);
    nodeSelect.Update();
}

void WorldNodeCacheManager::CreateEntityInFrame(std::vector<int>& keys) {
    // Keys of nodes deleted in the meantime cost nothing, but a node that already has a view uses
    // up one of the frame's turns. With a budget of 5, 12 keys of known nodes take three frames:
    // 5, 5 and 2.
    for (int count = 0; count < CreatePerFrame && !keys.empty();) {
        const auto node = GetNodeData(keys.back());
        keys.pop_back();
        if (!node) continue;
        CreateOvrenEntity(*node, /*isFlyIn=*/false);
        ++count;
    }
}

bool WorldNodeCacheManager::CreateOvrenEntity(NodeData& node, bool isFlyIn) {
    // If another node's view covers this node's own tile, this node gets none.
    if (node.ovren || GetOvrenEntity(node.nodeDataKey)) return false;
    node.InitOvrenEntity(isFlyIn);
    // The node stays known without a view, and CenterPointUpdate queues it again while it is in
    // range.
    if (!node.ovren) return false;
    UpdateShowSelectEffect(node);
    for (const int key : CoveredKeys(node)) worldNodesInfo[key] = node.ovren;
    WorldMapManager::Instance()->UpdateEntityShowType(*node.ovren);
    // If the player is placing something, checks the marked tiles again, because the new node may cover them.
    MapEffectManager::Instance()->UpdateMoveEnable();
    onChanged();
    return true;
}

// ---- Nodes close to the camera ----

bool WorldNodeCacheManager::IsInRectangle(int gridX, int gridY, int centerX, int centerY) {
    const auto world = WorldMapManager::Instance();
    // With a reach of 14, a tile in the camera's column may be 13 rows away. 8 columns aside, 14 -
    // 12 = 2 leaves 1 row, and 10 columns aside nothing is left.
    return world && BudgetOf(world->GetViewLevel()).reach - 1.5 * std::abs(centerX - gridX) > std::abs(centerY - gridY);
}

bool WorldNodeCacheManager::IsInRectangle(int gridX, int gridY) {
    const auto camera = WorldCameraController::Instance();
    return camera && IsInRectangle(gridX, gridY, camera->CurCamerGrid()->x + 1, camera->CurCamerGrid()->y - 1);
}

void WorldNodeCacheManager::CenterPointUpdate() {
    if (!WorldCameraController::Instance()) return;
    // Built anew, because the order depends on the centre. Keys may stand in `createCacheList`
    // too, which does no harm, as a node with a view is passed over.
    firstCreateCacheList.clear();
    for (const auto& [key, node] : cacheNodeData) {
        const Msg::WPoint& tile = *node->ServerData->point;
        node->SetIsInRectRange(IsInRectangle(tile.x, tile.y));
        if (node->IsInRectRange() && !node->ovren) firstCreateCacheList.push_back(key);
    }
    // From afar, the area in which nodes have a HUD is much larger than the screen. Views are created from the end of
    // the list, so the nearest nodes are sorted there.
    const Msg::WPoint center = *WorldCameraController::Instance()->CurCamerGrid();
    // Squared distances of 4, 25 and 9 end up as 25, 9, 4, and CreateEntityInFrame takes the 4
    // first.
    std::ranges::sort(firstCreateCacheList, std::greater(), [&](int key) {
        return WPoint_Extension::DistanceSquare(MapGridManager::Key2GridPoint(key), center.x, center.y);
    });
}

// ---- Looking up ----

Ref<NodeData> WorldNodeCacheManager::GetNodeData(const Msg::WPoint& point) const {
    return GetNodeData(MapGridManager::GridPoint2Key(point));
}

Ref<NodeData> WorldNodeCacheManager::GetNodeData(int key) const { return FindByKey(cacheNodeData, key); }

Ref<Msg::WorldNodeData> WorldNodeCacheManager::GetServerNodeData(const Msg::WPoint& point) const {
    const auto node = GetNodeData(point);
    return node ? node->ServerData : nullptr;
}

Handle<OvrenComponent> WorldNodeCacheManager::GetOvrenEntity(const Msg::WPoint& point) const {
    return GetOvrenEntity(MapGridManager::GridPoint2Key(point));
}

Handle<OvrenComponent> WorldNodeCacheManager::GetOvrenEntity(int key) const { return FindByKey(worldNodesInfo, key); }

Ref<NodeData> WorldNodeCacheManager::GetDelayNodeData(int key) const { return FindByKey(delayDeleteNodeData, key); }

Handle<OvrenComponent> WorldNodeCacheManager::GetDelayOvrenEntity(int key) const {
    const auto node = GetDelayNodeData(key);
    return node ? node->ovren : nullptr;
}

bool WorldNodeCacheManager::IsCovered(int key) const {
    // `worldNodesInfo` knows all tiles of a node, but only once it has a view; until then it
    // covers just its own tile here. DeleteWorldNode has removed the tiles of beaten nodes from
    // there, so they are worked out again.
    return GetNodeData(key) || GetOvrenEntity(key) ||
           std::ranges::any_of(delayDeleteNodeData, [key](const auto& beaten) {
               return std::ranges::count(CoveredKeys(*beaten.second), key) > 0;
           });
}

bool WorldNodeCacheManager::MapNodeData(int key) const {
    const auto world = WorldMapManager::Instance();
    return !(world && world->IsNodePutEnable(key)) && !GetOvrenEntity(key) && !GetNodeData(key);
}

// ---- Showing ----

void WorldNodeCacheManager::UpdateRelation(int64_t id) {
    for (const auto& [key, node] : cacheNodeData)
        if (node->ovren && HasRelationColor(node->ovren->GetGameDataType()) &&
            (id == 0 || id == node->ServerData->allianceId))
            node->ovren->UpdateHudColor();
}

void WorldNodeCacheManager::ShowSelectEffect(const Msg::WPoint& point) {
    nodeSelect.SelectPoint = Msg::Clone(point);
    if (const auto node = GetNodeData(point)) UpdateShowSelectEffect(*node);
}

void WorldNodeCacheManager::UpdateShowSelectEffect(NodeData& node) {
    // Called both when a tile is selected and when a view is made, so the effect appears whichever
    // comes first.
    if (!node.ovren || !nodeSelect.IsSelectPoint(node.ServerData->point)) return;
    nodeSelect.SetEffectParent(&node.ovren->Owner());
    node.nodeSelect = &nodeSelect;
}

// ---- Views that are kept ----

ServerNodeCache* WorldNodeCacheManager::CacheOf(int lev) {
    // Other levels have no cache, and both callers then do nothing.
    return lev == 2 ? &nodeCacheA2 : lev == 3 ? &nodeCacheA3 : nullptr;
}

void WorldNodeCacheManager::SetCacheData(int lev, const Ref<Msg::S2CWorldGet>& worldGet) {
    if (ServerNodeCache* cache = CacheOf(lev)) cache->SetCache(worldGet);
}

void WorldNodeCacheManager::UseCacheData(int lev, int x, int y) {
    if (const ServerNodeCache* cache = CacheOf(lev); cache && cache->IsVisionCache(x, y))
        Model<WorldItemModel>()->UpdateMapData(cache->serverData);
}

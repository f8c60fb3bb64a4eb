#pragma once
#include "core/OvrenUpdateManager.h"
#include "core/Singleton.h"
#include "world/map/ViewLevel.h"
#include "world/map/nodes/NodeData.h"
#include "world/map/nodes/NodeSelectHelp.h"
#include "world/map/nodes/ServerNodeCache.h"

// The nodes around the camera, keyed by their tiles. In each frame, the objects that show the nodes, called views, are
// created for a few of them, the nearest first.
class WorldNodeCacheManager : public Single<WorldNodeCacheManager>, public IOvrenUpdate {
public:
    void Init() override;
    void Listen();  // lets OnUpdate run in each frame, and follows the camera; a second call does nothing

    // ---- Updates from the server
    void CacheWorldNode(const Msg::S2CWorldGet& curData);  // replaces all known nodes by those of the response
    void UpdateOvrenEntity(const Ref<Msg::WorldNodeData>& serverData, bool bFlyIn);
    // Removes a node. If it was beaten (`serverDel`), its view may stay to show the defeat, until DeleteAfterBattle is
    // called.
    void DeleteWorldNode(const Msg::WPoint& point, bool serverDel);
    void DeleteWorldNode(int key, bool serverDel);
    void DeleteAfterBattle(int key);
    void Clear();

    // ---- Finding nodes. A node is found by its own tile, its view by every tile that it covers.
    Ref<NodeData> GetNodeData(const Msg::WPoint& point) const;
    Ref<NodeData> GetNodeData(int key) const;
    Ref<Msg::WorldNodeData> GetServerNodeData(const Msg::WPoint& point) const;
    Handle<OvrenComponent> GetOvrenEntity(const Msg::WPoint& point) const;
    Handle<OvrenComponent> GetOvrenEntity(int key) const;
    Ref<NodeData> GetDelayNodeData(int key) const;  // returns a node that is showing its defeat
    Handle<OvrenComponent> GetDelayOvrenEntity(int key) const;
    bool IsCovered(int key) const;  // returns whether a node covers the tile, or is showing its defeat there
    // Returns whether something may be placed on the tile: the land is open and no node stands on it.
    bool MapNodeData(int key) const;
    Signal<> onChanged;  // sent when nodes or views were added, changed or removed

    // ---- Showing
    // Updates the colours of the nodes of the alliance with this id; 0 means all nodes.
    void UpdateRelation(int64_t id);
    // Creates the node's view at once instead of in its turn. Returns false if it has one already or can't get one.
    bool CreateOvrenEntity(NodeData& node, bool isFlyIn);
    void ShowSelectEffect(const Msg::WPoint& point);
    void ResetCreateCount(ViewLevel level);
    // Return whether a tile is close enough to have a HUD: to the given centre, or to the camera.
    static bool IsInRectangle(int gridX, int gridY, int centerX, int centerY);
    static bool IsInRectangle(int gridX, int gridY);

    // ---- The nodes of the view levels A2 and A3 are stored for some seconds, and shown until the server has sent new
    // ones
    void SetCacheData(int lev, const Ref<Msg::S2CWorldGet>& worldGet);
    void UseCacheData(int lev, int x, int y);

    void OnUpdate() override;

private:
    Ref<NodeData> AddToCacheNodeData(const Ref<Msg::WorldNodeData>& serverData, bool add);
    void CreateEntityInFrame(std::vector<int>& keys);
    void UpdateShowSelectEffect(NodeData& node);
    void CenterPointUpdate();
    ServerNodeCache* CacheOf(int lev);

    std::unordered_map<int, Ref<NodeData>> cacheNodeData, delayDeleteNodeData;
    std::unordered_map<int, Handle<OvrenComponent>> worldNodesInfo;
    // Keys of the nodes that are still to be checked for a missing view. `firstCreateCacheList` contains those near the
    // camera and comes first.
    std::vector<int> createCacheList, firstCreateCacheList;
    int CreatePerFrame = 5;
    NodeSelectHelp nodeSelect;
    ServerNodeCache nodeCacheA2{2}, nodeCacheA3{3};
};

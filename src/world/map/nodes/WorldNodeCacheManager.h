#pragma once
#include "core/OvrenUpdateManager.h"
#include "core/Singleton.h"
#include "world/map/ViewLevel.h"
#include "world/map/nodes/NodeData.h"
#include "world/map/nodes/NodeSelectHelp.h"
#include "world/map/nodes/ServerNodeCache.h"

// The nodes around the camera, by their tiles. It gives a few of them their views in each frame, the nearest first.
class WorldNodeCacheManager : public Single<WorldNodeCacheManager>, public IOvrenUpdate {
public:
    void Init() override;
    void Listen();  // registers for frames and for the camera; calling it again does nothing

    // ---- Updates from the server
    void CacheWorldNode(const Msg::S2CWorldGet& curData);  // replaces all known nodes
    void UpdateOvrenEntity(const Ref<Msg::WorldNodeData>& serverData, bool bFlyIn);
    // `serverDel`: the node was beaten, and may show its defeat first. Its view then reports the end.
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
    Ref<NodeData> GetDelayNodeData(int key) const;  // a node that is showing its defeat
    Handle<OvrenComponent> GetDelayOvrenEntity(int key) const;
    bool IsCovered(int key) const;    // a node covers the tile, or is showing its defeat there
    bool MapNodeData(int key) const;  // whether a new node may be placed on the tile
    Signal<> onChanged;               // nodes or views have come, changed or gone

    // ---- Showing
    void UpdateRelation(int64_t id);  // updates the colours of this alliance's nodes; 0: of all alliances
    bool CreateOvrenEntity(NodeData& node, bool isFlyIn);  // creates the node's view at once instead of in its turn
    void ShowSelectEffect(const Msg::WPoint& point);
    void ResetCreateCount(ViewLevel level);
    // Return whether a tile is close enough to have a HUD: to the given centre, or to the camera.
    static bool IsInRectangle(int gridX, int gridY, int centerX, int centerY);
    static bool IsInRectangle(int gridX, int gridY);

    // ---- Views of the two middle levels are kept for a moment, and shown while the fresh one is on its way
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
    // Nodes waiting for a view; the second list holds those close by.
    std::vector<int> createCacheList, firstCreateCacheList;
    int CreatePerFrame = 5;
    NodeSelectHelp nodeSelect;
    ServerNodeCache nodeCacheA2{2}, nodeCacheA3{3};
};

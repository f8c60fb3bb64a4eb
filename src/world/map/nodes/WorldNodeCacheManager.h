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
    void Listen();  // to frames and to the camera; once, however often it is said

    // ---- What the server says
    void CacheWorldNode(const Msg::S2CWorldGet& curData);  // takes the place of all that was known
    void UpdateOvrenEntity(const Ref<Msg::WorldNodeData>& serverData, bool bFlyIn);
    // `serverDel`: it was beaten, and may show that before it goes. Its view says when it has.
    void DeleteWorldNode(const Msg::WPoint& point, bool serverDel);
    void DeleteWorldNode(int key, bool serverDel);
    void DeleteAfterBattle(int key);
    void Clear();

    // ---- Looking up. A node is found by its own tile, its view by every tile that it covers.
    Ref<NodeData> GetNodeData(const Msg::WPoint& point) const;
    Ref<NodeData> GetNodeData(int key) const;
    Ref<Msg::WorldNodeData> GetServerNodeData(const Msg::WPoint& point) const;
    Handle<OvrenComponent> GetOvrenEntity(const Msg::WPoint& point) const;
    Handle<OvrenComponent> GetOvrenEntity(int key) const;
    Ref<NodeData> GetDelayNodeData(int key) const;  // one that shows its defeat
    Handle<OvrenComponent> GetDelayOvrenEntity(int key) const;
    bool IsCovered(int key) const;    // something stands there, or falls just now
    bool MapNodeData(int key) const;  // something may be put there
    Signal<> onChanged;               // nodes or views have come, changed or gone

    // ---- Showing
    void UpdateRelation(int64_t id);                       // of that alliance; 0: of all
    bool CreateOvrenEntity(NodeData& node, bool isFlyIn);  // its view, without waiting for its turn
    void ShowSelectEffect(const Msg::WPoint& point);
    void ResetCreateCount(ViewLevel level);
    // Whether a tile is close enough to have a HUD; the second: to the camera.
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
    std::vector<int> createCacheList, firstCreateCacheList;  // who waits for a view; the latter is close by
    int CreatePerFrame = 5;
    NodeSelectHelp nodeSelect;
    ServerNodeCache nodeCacheA2{2}, nodeCacheA3{3};
};

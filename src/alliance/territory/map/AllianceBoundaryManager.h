#pragma once
#include "alliance/territory/map/AllianceBoundary.h"
#include "core/Singleton.h"

// The borders of alliances around the camera, as the server sends them. While the player places a headquarters or a
// beacon, it also shows a preview of the new land.
class AllianceBoundaryManager : public Single<AllianceBoundaryManager> {
public:
    void Init() override;

    // ---- Updates from the server
    void CreateBoundary(const Ref<Msg::S2CWorldGet>& lastWorldGet, const Ref<Msg::S2CWorldGet>& curWorldGet);
    void UpdateAllianceTerritory(const Msg::UpdateAllianceTerritory& changed);
    void DeleteAllianceTerritory(const Msg::DelAllianceTerritory& lost);
    void Clear();
    void UpdateRelation();

    // Return whether the tile belongs to another alliance, or to the player's own. A tile that an alliance has lost
    // still counts until the server's next list of borders arrives.
    bool OtherAllianceBlock(int key) const { return otherBoundary.contains(key); }
    bool SelfAllianceBlock(int key) const { return selfBoundary.contains(key); }
    Ref<AllianceBoundary> GetBoundary(int key) const;  // returns the borders of this tile; nothing if it has none

    // ---- The preview of new land. It hides the borders that the land would swallow. When the preview moves on, these
    // borders return, unless the server has sent new ones.
    void CreateBlocks(int count);
    void UpdateAllianceBoundary(bool byServer);
    void RemoveEditorBoundarys(bool bServer);
    void ClearEditor();

private:
    using Boundaries = std::unordered_map<int, Ref<AllianceBoundary>>;

    Ref<AllianceBoundary> Apply(const Msg::AllianceTerritory& record);
    Ref<AllianceBoundary> Show(int key, int bits, int64_t allianceId);
    void RemoveBoundary(int key);
    void PushBoundary(const Ref<AllianceBoundary>& tile);

    void OutlineNewTile(int key, const std::vector<int>& square);
    void EditorRemove(int key, int bit);
    void UpdateAllianceBlock(const std::vector<int>& keys);

    Boundaries boundaryDic, editorBoundaryDic, editorRemoveBoundaryDic;
    std::deque<Ref<AllianceBoundary>> cacheBoundaryList;
    std::unordered_set<int> otherBoundary, selfBoundary;
    std::vector<AllianceBlock> editorBlocks;
};

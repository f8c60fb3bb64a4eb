#pragma once

#include "core/OvrenUpdateManager.h"
#include "core/Singleton.h"
#include "world/map/ViewLevel.h"
#include "world/roads/MarchRoadData.h"

namespace Msg {
struct S2CWorldGet;
}
namespace Ovren::GDS {
class MarchingUnitNumber;
}

// All marches that the map knows of. Those that pass near the camera get a line, those that are near it a troop.
class WorldRoadManager : public Single<WorldRoadManager>, public IOvrenUpdate {
public:
    void Init() override;
    void Listen();  // registers for frames and for the camera; calling it again does nothing

    Ref<MarchRoadData> GetMarchRoad(const std::string& marchId) const;
    Handle<MarchingQueue> GetMarchingQueue(const std::string& marchId) const;

    // ---- Updates from the server
    void CreatePortalLine(const Msg::S2CWorldGet& curData);  // deletes roads that the view doesn't list
    void UpdateMarchRoad(const Ref<Msg::MarchRoad>& road);
    void DeleteMarchRoad(const std::string& marchId);
    void MarchStartBattle(const std::string& marchId);
    void UpdateMarchTroop(const Ref<Msg::MarchExterior>& marchExterior, bool IsInit);
    void Clear();  // forgets all marches; their lines and troops disappear with the scene

    // ---- Showing
    void OnWorldViewLevelUpdate(ViewLevel level);
    // Creates the march's troop at once; nothing if it already has one.
    Handle<MarchingQueue> CreateQueueForce(const std::string& marchId);
    bool OnMapClick(Vector3 point);  // returns true if a line was hit
    void SetRoadVision(int vision, const std::string& marchId);
    static Ref<Ovren::GDS::MarchingUnitNumber> GetMarchingUnitNumber(int id, int64_t totalNum);

    void OnUpdate() override;

private:
    Ref<MarchRoadData> StoreRoad(const Ref<Msg::MarchRoad>& road);
    void AddMarchRoad(const Ref<Msg::MarchRoad>& road);
    bool LimitEventHelp(const Msg::MarchRoad& road);
    static bool IsSelfMarchRoad(const Msg::MarchRoad& road);
    void CenterPointUpdate(const Value& point);
    void UpdateToRange();
    void RequestMarchQueue(std::vector<std::string> marchIds);

    std::vector<Ref<MarchRoadData>> roadsInOrder;  // all roads, in the order in which they became known
    std::unordered_map<std::string, Ref<MarchRoadData>> cacheRoadData;
    std::unordered_map<int, std::vector<std::string>> visionCache;  // which marches cross each block
    // Number of other players' marches to aid events in the current view: of the alliance, and of others.
    int allianceLimit = 0, otherLimit = 0;
};

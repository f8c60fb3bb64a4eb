#pragma once
#include "core/OvrenUpdateManager.h"
#include "core/Singleton.h"
#include "world/map/ViewLevel.h"
#include "world/roads/MarchRoadData.h"

namespace Ovren::GDS {
class MarchingUnitNumber;
}

// All marches on the map. A march gets a line if its road passes near the camera or a push reports it as new, and a
// visible troop when the troop itself is near the camera.
class WorldRoadManager : public Single<WorldRoadManager>, public IOvrenUpdate {
public:
    void Init() override;
    void Listen();  // lets OnUpdate run in each frame, and follows the camera; a second call does nothing

    Ref<MarchRoadData> GetMarchRoad(const std::string& marchId) const;
    Handle<MarchingQueue> GetMarchingQueue(const std::string& marchId) const;

    // ---- Updates from the server
    void CreatePortalLine(const Msg::S2CWorldGet& curData);  // replaces all marches with those of the response
    void UpdateMarchRoad(const Ref<Msg::MarchRoad>& road);
    void DeleteMarchRoad(const std::string& marchId);
    void MarchStartBattle(const std::string& marchId);
    void UpdateMarchTroop(const Ref<Msg::MarchExterior>& marchExterior, bool IsInit);
    void Clear();  // forgets all marches; their lines and troops disappear with the scene

    // ---- Showing
    void OnWorldViewLevelUpdate(ViewLevel level);
    // Creates the march's visible troop at once. Returns nothing if the march is unknown or already has one.
    Handle<MarchingQueue> CreateQueueForce(const std::string& marchId);
    bool OnMapClick(Vector3 point);  // opens the menu of the line at this point; returns false if there is none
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
    // Ids of the marches that cross each block of tiles; the key is the block's number.
    std::unordered_map<int, std::vector<std::string>> visionCache;
    // Number of marches in the server's latest list that help another player with an event: by members of the player's
    // alliance, and by all others. Marches beyond a limit aren't shown.
    int allianceLimit = 0, otherLimit = 0;
};

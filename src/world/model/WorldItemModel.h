#pragma once
#include "net/BaseModel.h"

class OvrenComponent;

// Returns a tile for a request, without a server id.
Ref<Msg::WPoint> TileAt(int x, int y);

// The model of the world map. It sends requests about the map, stores responses for the windows, passes nodes and
// marches to their managers, and keeps the list of the player's own marches.
class WorldItemModel : public BaseModel {
public:
    using Record = Ref<Msg::MarchRecord>;

    void InitAddServerMsgHandler() override;

    // ---- The visible part of the map (WorldItemModelView.cpp)

    Ref<Msg::S2CWorldGet> LastWorldGet;  // the last part of the map that was shown; kept during a visit to the city
    Ref<Msg::WPoint> CurClickGrid;       // the tile whose menu is or was open; nothing for the menu of a march
    // Whether a tap on a tile of the mini map moves the camera; if not, it only sets this to true.
    bool MinMapExactLocation = false;

    // Fetches the nodes and marches around a tile. `callback` gets the tile in the middle of the response, even if the
    // view level has changed meanwhile, but not if the player has left the map. While the camera moves, a request that
    // follows the last one too quickly isn't sent, and the function returns false.
    bool OnMsgWorldGet(int gridX, int gridY, Delegate<void(const Ref<Msg::WPoint>&)> callback, int viewLev);
    void UpdateMapData(const Ref<Msg::S2CWorldGet>& worldGet);
    void ClearData();
    Handle<OvrenComponent> GetMapNodeDataByCurGrid() const;
    void MarchRoadUpdate(const Ref<Msg::MarchRoad>& road);
    void OnWorldLeave();

    // Moves the camera to the node of this kind and level that is nearest to the player's city. With `bQuickChoose`,
    // also opens the node's menu.
    void OnQuickFind(int type, int lev, bool bQuickChoose);
    void GetGuidCollectPoint(int id, bool bQuickChoose);
    void OnScoutPlayer(const Msg::WPoint& point);

    // ---- Details and orders (WorldItemModel.cpp)

    // Details of the tile for which they were fetched last; nothing or an empty record until they arrive.
    Ref<Msg::S2CWorldGetDetail> WorldGetDetail;
    Ref<Msg::S2CRallyDetail> RallyDetail;
    Ref<Msg::S2CGarrisonDetail> GarrisonDetail;

    void SetGetWorldDetail(int gridX, int gridY, Delegate<void()> callBack = {});
    // Fetches the details of a rally, then opens its window, or with `joint` the dispatch window. With `jUpdate`, only
    // refreshes an open window.
    void GetRallyDetail(const std::string& rallyId, bool joint, bool jUpdate);
    void GetGarrisonDetail(const Ref<Msg::WPoint>& point, bool joint, bool jUpdate);
    // Fetches the troops of a march and opens their window; `showDetail`: with their numbers. If `cb` is given, it gets
    // the response, and no window opens.
    void OnGetTroopDetail(const std::string& marchId, bool showDetail,
                          Delegate<void(const Ref<Msg::S2CWorldGetMarch>&)> cb = {});
    void OnGetTroopDetailWithTime(const std::string& marchId, int64_t startTime, int64_t endTime);
    void OnMsgMiniMapGet(Delegate<void(const Ref<Msg::S2CSmallMapGet>&)> opera);

    void OnMoveCity(int gridX, int gridY);
    void OnMarchRetreat(const std::string& marchId, int itemId);
    void OnMarchSpeedUp(const std::string& marchId, int itemId);
    // Tells the server which march the camera follows; an empty id: none.
    void SetMarchFollow(const std::string& marchId);
    void OnRallyDisband(const std::string& rallyId);
    void OnRepatriateGarrison(const std::string& marchId, int64_t uid);
    void OnRepatriateRally(const std::string& rallyId, int64_t uid);
    void OnGarrisonChangeCaptain(const std::string& marchId, int64_t uid);
    void SendChangeServer(int serverId);

    // ---- The player's own marches, and the soldiers that can march (WorldItemModelMarches.cpp)

    // The player's marches; nothing until the server has sent the first list.
    Ref<Msg::S2CWorldMarchRecords> WorldMarchRecords;
    Ref<Msg::SoldierList> testSoldierList;
    std::vector<int> solierList;  // kinds of soldiers at home; the dispatch window sorts them
    int TotalSoldierCount = 0;

    void OnRequestMarchRecord();
    void UpdateSelfWorldMarchRecord(const Record& record);
    bool RemoveTroopRecord(const std::string& marchId);

    const std::vector<Record>& GetRecords() const;  // returns an empty list if WorldMarchRecords is nothing
    int GetSoldiersAtHome(int id) const;
    bool IsSelfMarchTroop(const std::string& marchId) const;
    // Returns the player's march with this id. If `marchId` is the march of a rally's leader, returns the player's
    // march in that rally.
    Record GetSelfWorldMarchRecord(const std::string& marchId) const;
    Record GetSelfWorldMarchRecord(const Msg::WPoint& point) const;
    std::string GetSelfRallyIdByPoint(const Msg::WPoint& point) const;
    bool IsSelfMarchInPoint(const Msg::WPoint& point) const;
    bool IsSelfYuanSoliderIdByPoint(const Msg::WPoint& point) const;
    bool IsAlreadRally() const;  // returns whether the player leads a rally
    bool IsUseTitan() const;
    int GetMarchTroopCount() const;  // returns the number of the player's marches, without scouts
    int RealMarchTroopCount() const { return GetMarchTroopCount(); }
    int GetScoutMarch() const;
    bool IsScoutFull() const;
    bool IsCanCallBackMarch() const;
    bool IsEmptyTroop() const;  // returns whether another march may leave; if not, shows the reason

private:
    bool GetValue(int type, int lev, bool bQuickChoose);
    void RallyOperate(const std::string& rallyId, bool joint, bool jUpdate);
    void GarrisonOperate(const Msg::WPoint& point, bool joint, bool jUpdate);
    static void ChangeServerNow();

    void WorldMarchRecordsInfo(const Ref<Msg::S2CWorldMarchRecords>& records);
    void OnPushMarchRecord(const Ref<Msg::S2CWorldMarchRecords>& records);
    void MarchRecordUpdate(const Record& record);
    void DelSelfMarchRecord(const Msg::DelMarchRecord& push);
    bool AddMarchRecord(const Msg::MarchRecord& record, bool& stateChange);
    std::string RefreshGroupOf(const Msg::MarchRecord& record);
    bool IsShownAsGathering(const std::string& marchId) const;
    void RefreshDetailOf(const Msg::WPoint& point);
    void SoldierListInfo(const Ref<Msg::SoldierList>& soldiers);
    void CalcSoldier();

    // ---- The other pushes (WorldItemModelPushes.cpp)

    void WorldNodeUpdate(const Msg::PushWorldNodeUpdate& push);
    void WorldNodeDelete(const Msg::WorldNodeDel& push);
    void BoundaryUpdate(const Msg::UpdateAllianceTerritory& push);
    void BoundaryDelete(const Msg::DelAllianceTerritory& push);
    void WorldMarchBattle(const Msg::PushWorldMarchBattleStart& push);
    void WorldMarchWin(const Ref<Msg::PushWorldMarchBattle>& push);
    void WorldMarchUpdate(const Msg::PushWorldMarch& push);
    void WorldMarchDel(const Msg::PushWorldMarchDel& push);
    void MarchExteriorUpdate(const Ref<Msg::MarchExterior>& push);
    void ShowWorldTip(const Msg::ShowTip& push);
    void RandomMoveCity(const Msg::RandMoveCity& push);
    void AllianceBuilding(const Msg::AllianceMapBuildingList& push);
    void AddAllianceBuilding(const Msg::AddAllianceMapBuilding& push);
    void DeleteAllianceBuilding(const Msg::DeleteAllianceMapBuilding& push);
    void KickByServer(const Msg::KickPlayer& kick);
    void UpdateMonsterLev(const Msg::MonsterLvInfo& push);
    void GetBattleSoldierInfo(const Msg::BattleSoldierInfo& push);

    std::optional<double> lastRequestTime;  // game time when OnMsgWorldGet last sent a request
};

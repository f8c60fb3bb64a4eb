#pragma once
#include "core/Singleton.h"

class WorldItemModel;

// Runs the actions of the buttons in the map's menu, by their ids in the table MapButton. Most act on the node that was
// tapped last, some on the followed march or the tapped line. Without their target they do nothing.
class WorldMapButtonEvent : public Single<WorldMapButtonEvent> {
public:
    WorldMapButtonEvent();
    void Init() override { worldItem = nullptr; }
    void InitModel();
    void InvokeButtonEvent(int id);  // runs the action of a button; an unknown id does nothing
    void ShowNodeDetail();           // opens the window about the tapped node
    std::string GetSelfMarchId() const;
    void OnDisband(const std::string& marchId);

private:
    using Node = Ref<Msg::WorldNodeData>;
    using Line = Ref<Msg::MarchRoad>;

    void InitEvent();
    void AddKingOperate();
    void AddStateOperate();
    void AddMarchingLineOperate();
    // Sets the action of these buttons. If `operation` takes a node or a line, it is only called if one was tapped.
    template <class Operation>
    void Add(std::initializer_list<int> ids, Operation operation);
    Node TappedNode() const;

    // ---- An empty tile
    void MoveCity();
    void OnSureToMoveCity();
    void ShowTerritory();
    void PutTerritoryBeacon();
    void ChooseTileForAlliance() const;

    // ---- A march of the player's
    void ShowTroop();
    void MarchSpeedUp();
    void MarchRetreat();
    void DisbandRally();

    // ---- The player's city
    void ShowCityBuff();
    void EnterCity();

    // ---- Actions on nodes of others
    void ShowPlayer(const Node& node);
    void ShowScoutMsg(const Node& node);
    void Occupy(const Node& node);
    void Gather(const Node& node);
    void PreToRallyPoint(const Node& node);
    void Garrisoning(const Node& node);
    void ShowGarrison(const Node& node);
    void Transport(const Node& node);
    void ShowAllianceBuildMsg(const Node& node);
    static void ShowNodeMarch(Msg::MarchType marchType, const Node& node);

    // ---- Castles and the capitals of states
    void ShowOffice();
    void ShowProtectorRight();
    void ShowKingDetail(const Node& node);
    void ShowStateInfo(const Node& node);
    void ShowApply();
    void OccupyState(const Node& node);
    void RallyToState(const Node& node);
    bool MayFightForState() const;

    // ---- The line of a march
    void MoveToStart(const Line& road);
    void MoveToMarching(const Line& road);
    void MoveToEnd(const Line& road);

    std::unordered_map<int, std::function<void()>> buttonEvent;
    Ref<WorldItemModel> worldItem;
};

#pragma once
#include "core/Singleton.h"
#include "msg/enum.h"

class WorldItemModel;
namespace Msg {
struct WorldNodeData;
}

// What each button of the map's menu does, by its row in the table MapButton.
class WorldMapButtonEvent : public Single<WorldMapButtonEvent> {
public:
    WorldMapButtonEvent();
    void InitModel();
    void InvokeButtonEvent(int id);  // an unknown one does nothing
    void ShowNodeDetail();           // of the tile that was tapped
    std::string GetSelfMarchId() const;
    void OnDisband(const std::string& marchId);

private:
    using Node = Ref<Msg::WorldNodeData>;

    void InitEvent();
    void AddKingOperate();
    void AddStateOperate();
    void AddMarchingLineOperate();
    Node TappedNode() const;
    void AddForNode(std::initializer_list<int> ids, const std::function<void(const Node&)>& action);

    void MoveCity();
    void OnSureToMoveCity();
    void MarchRetreat();
    void PreToRallyPoint(const Node& node);
    static void ShowNodeMarch(Msg::MarchType marchType, const Node& node);
    void ChooseTileForAlliance() const;
    void PutTerritoryBeacon();
    static void ShowAllianceBuildMsg(const Node& node);
    bool MayFightForState() const;

    std::unordered_map<int, std::function<void()>> buttonEvent;
    Ref<WorldItemModel> worldItem;
};

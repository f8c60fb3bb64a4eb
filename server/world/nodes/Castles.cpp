// The king's city, the capitals and the barracks. They stand where the tables put them, closed to everybody.
#include "gds/CastleDefense.h"
#include "gds/MapBuildingType.h"
#include "server/world/map/NodeKind.h"

namespace server {

namespace {

class Castles : public NodeKind {
public:
    Castles() : NodeKind({MapRules::Capital, MapRules::KingsCity, MapRules::Barrack}) {}

    bool IsSeenFromAfar() const override { return true; }
    void Describe(Player&, const MapNode&, Msg::WorldNodeData& seen) const override { seen.state = kClosed; }

private:
    static constexpr int kClosed = 2;
};

const Castles castles;

const Landmarks castlesOfTheTables([] {
    std::vector<MapNode> nodes;
    for (const auto& [id, row] : CastleDefenseManager::Instance()->GetAllDataDict()) {
        if (row->GetServerZoneID() != kMapSize) continue;
        const int type = MapBuildingTypeManager::Instance()->GetDataByID(row->GetMapBuidlingType())->GetType();
        nodes.push_back(MapNode::Make(type, id, 1));
        nodes.back().tile = {row->GetCoordinate().at(0), row->GetCoordinate().at(1)};
    }
    return nodes;
});

}  // namespace

}  // namespace server

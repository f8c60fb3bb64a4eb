#include "alliance/war/rally/RallyTarget.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/MapModelConfig.h"
#include "gds/Monster.h"
#include "gds/MotherShip.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"

namespace RallyTarget {

Kind KindOf(int nodeType) {
    switch (OvrenUtils::GetGameDataTypeById(nodeType)) {
        using enum GameDataType;
        case World_Alliance_1:
        case World_Alliance_2:
        case World_Alliance_3: return AllianceBuilding;
        case World_State:
        case World_King:
        case World_Barrack: return Castle;
        case World_Monster_Boss:
        case World_GroupBoss_Smaller:
        case World_GroupBoss: return Kind::Boss;
        default: return Other;
    }
}

std::optional<std::string> NameOf(const Msg::RallyBaseInfo& group) {
    switch (KindOf(group.toType)) {
        case AllianceBuilding:
            if (const auto row = LeagueBuildingManager::Instance()->GetDataByID(group.toCid))
                return Word(row->GetLeagueBuildingName());
            break;
        case Castle:
            if (const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(group.toType))
                return Word(row->GetKey());
            break;
        case Boss:
            if (const auto row = BossManager::Instance()->GetDataByID(group.toCid)) return Word(row->GetName());
            break;
        case Other: return OvrenUtils::CovrtToALlName(group.allianceName, group.toName);
    }
    return std::nullopt;
}

Model ModelOf(int nodeType, int cid) {
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeType);
    const std::string usual = kind ? kind->GetModel() : "";
    if (KindOf(nodeType) == Castle) return {usual, AssetManager::Art_WorldBuilding_Path};
    const auto ofBeast = [&](const auto& beast) -> Model {
        const auto look = beast ? MapModelConfigManager::Instance()->GetDataByID(beast->GetMapModel()) : nullptr;
        return {look ? look->GetModel() : usual, AssetManager::Art_ShipNPC_Path};
    };
    if (KindOf(nodeType) == Boss) return ofBeast(BossManager::Instance()->GetDataByID(cid));
    switch (OvrenUtils::GetGameDataTypeById(nodeType)) {
        case GameDataType::World_Monster: return ofBeast(MonsterManager::Instance()->GetDataByID(cid));
        case GameDataType::Resource: {
            const auto deposit = CollectPointManager::Instance()->GetDataByID(cid);
            return {deposit ? deposit->GetModel() : usual, AssetManager::Art_WorldResource_Path};
        }
        case GameDataType::Chapter_Main_City: {
            const auto ship = MotherShipManager::Instance()->GetDataByID(1);
            return {ship ? ship->GetModel() : usual, AssetManager::Art_ShipModel_Path};
        }
        default: return {usual, AssetManager::Art_WorldResource_Path};
    }
}

void ShowModel(const Msg::RallyBaseInfo& group) {
    const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(group.toType);
    if (!row) return;
    if (const auto [model, folder] = ModelOf(group.toType, group.toCid); !model.empty())
        UIManager::ShowWorldModel(model, folder, row->GetLength());
}

}  // namespace RallyTarget

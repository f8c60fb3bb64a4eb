#include "alliance/war/rally/RallyTarget.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/MapModelConfig.h"
#include "gds/MotherShip.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"

namespace RallyTarget {

namespace {

// Returns the name and folder of the target's model. The name is `usual`, unless the tables give another.
std::pair<std::string, std::string> ModelOf(const Msg::RallyBaseInfo& group, const std::string& usual) {
    if (KindOf(group.toType) == Castle) return {usual, AssetManager::Art_WorldBuilding_Path};
    if (KindOf(group.toType) == Boss) {
        const auto boss = BossManager::Instance()->GetDataByID(group.toCid);
        if (!boss) return {usual, ""};
        const auto look = MapModelConfigManager::Instance()->GetDataByID(boss->GetMapModel());
        return {look ? look->GetModel() : usual, AssetManager::Art_ShipNPC_Path};
    }
    if (OvrenUtils::GetGameDataTypeById(group.toType) != GameDataType::Chapter_Main_City)
        return {usual, AssetManager::Art_WorldResource_Path};
    const auto ship = MotherShipManager::Instance()->GetDataByID(1);
    if (!ship) return {usual, ""};
    return {ship->GetModel(), AssetManager::Art_ShipModel_Path};
}

}  // namespace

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

void ShowModel(const Msg::RallyBaseInfo& group) {
    const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(group.toType);
    if (!row) return;
    if (const auto [model, folder] = ModelOf(group, row->GetModel()); !model.empty())
        UIManager::ShowWorldModel(model, folder, row->GetLength());
}

}  // namespace RallyTarget

#include "city/scene/BuildingNameTips.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/OverScene.h"
#include "engine/physics/Collider.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(BuildingNameTips, buildName)

namespace {

std::string NameOf(const Ovren::GDS::BuildingLevel& row) {
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row.GetType());
    const std::string name = type ? LocalizationMgr::GetTextForKey(type->GetName()) : "";
    // The most important ones also tell how large they are.
    const int id = row.GetType();
    const bool hasLevel = id == BuildType::Ship || id == BuildType::Bridge || id == BuildType::Monastery;
    return hasLevel ? LocalizationMgr::GetTextForKey("UI.Level", {row.GetLevel()}) + " " + name : name;
}

}  // namespace

void BuildingNameTips::Init(const MainPlainLand& land) {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(land.blockId);
    buildName->SetText(row ? NameOf(*row) : "");
    const auto plot = land.GetComponent<BoxCollider>();
    place_ = land.GetObjectPosition() - Vector3(0, 0, plot ? plot->size.z / 2 : 0);
}

void BuildingNameTips::OnLateFrame() { PlaceOverScene(Owner(), place_); }

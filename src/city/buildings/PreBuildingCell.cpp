#include "city/buildings/PreBuildingCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "ui/text/LocalizationMgr.h"

BIND(PreBuildingCell, preBuildingImage, preBuildingName, preBuildingLevel)

void PreBuildingCell::Show(int buildLevelId) {
    const auto row = BuildingLevelManager::Instance()->GetDataByID(buildLevelId);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    preBuildingImage->SetSprite(BuildingPicture(*type));
    preBuildingName->SetText(LocalizationMgr::GetTextForKey(type->GetName()));
    preBuildingLevel->SetText(LocalizationMgr::GetTextForKey("UI.Level", {row->GetLevel()}));
}

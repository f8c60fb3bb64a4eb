/*
 * Shows one production building in the list of the production window: picture, name with level,
 * and base output followed by the bonus.
 */
#include "city/CityInfoResBuildingCell.h"

#include "city/BuildingInfoModel.h"
#include "city/BuildingPicture.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/LocalizationMgr.h"

BIND(CityInfoResBuildingCell, icoImage, PlantName, BasicValue)
TEMPLATES(CityInfoResBuildingCell, "CityInfoResBuilding_cell")

void CityInfoResBuildingCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto plant = item.As<Ref<PlantData>>();
    // The id of a PlantData is a block of the city, not a row of a table. The block must hold a
    // building, as the row leads to its type.
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(plant->id);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    icoImage->SetSprite(BuildingPicture(*type));
    PlantName->SetText(LocalizationMgr::GetTextForKey(type->GetName()) + "  " +
                       LocalizationMgr::GetTextForKey("UI.Level", {row->GetLevel()}));
    // A base of 100 with 20 added shows 100 and then the bonus text for 20; the two are not
    // summed.
    BasicValue->SetText(std::to_string(plant->baseValue) + " " +
                        LocalizationMgr::GetTextForKey("UI.ProductionDetailsBonus", {plant->addValue}));
}

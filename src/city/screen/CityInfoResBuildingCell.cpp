#include "city/screen/CityInfoResBuildingCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(CityInfoResBuildingCell, icoImage, PlantName, BasicValue)

void CityInfoResBuildingCell::ChangeData(int, const Value& item) {
    const auto plant = item.As<Ref<PlantData>>();
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(plant->id);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    icoImage->SetSprite(BuildingPicture(*type, row->GetLevel()));
    PlantName->SetText(Word("UI.NameLevelApart", {Word(type->GetName()), Word("UI.Level", {row->GetLevel()})}));
    BasicValue->SetText(
        Word("UI.TextAndMore", {plant->baseValue, Word("UI.ProductionDetailsBonus", {plant->addValue})}));
}

#include "city/screen/CityInfoResBuildingCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(CityInfoResBuildingCell, icoImage, PlantName, BasicValue)

void CityInfoResBuildingCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto plant = item.As<Ref<PlantData>>();
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(plant->id);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    icoImage->SetSprite(BuildingPicture(*type));
    PlantName->SetText(Word("UI.BuildingNameLevel", {row->GetLevel(), Word(type->GetName())}));
    BasicValue->SetText(Word("UI.ProductionDetailsBonus", {plant->baseValue, plant->addValue}));
}

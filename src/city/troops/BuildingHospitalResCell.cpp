/*
 * Shows one resource of a healing's cost and offers a way to get more if it falls short. Init must
 * come first, since Refresh and the button use the type it stores.
 */
#include "city/troops/BuildingHospitalResCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BuildingHospitalResCell, EnoughIcon, ResCount, SupplyBtn, enoughColor, missingColor, ClickSupplyBtn)

void BuildingHospitalResCell::Init(int type, int64_t need) {
    type_ = type;
    EnoughIcon->SetSprite(ResourceModel::GetResourceSprite(type));
    Refresh(need);
}

bool BuildingHospitalResCell::Refresh(int64_t need) {
    const bool isEnough = Model<ResourceModel>()->IsEnoughResource(type_, need);
    // A resource that isn't needed hides the whole cell.
    Owner().SetActive(need > 0);
    ResCount->SetText(std::to_string(need));
    ResCount->SetColor(isEnough ? enoughColor : missingColor);
    SupplyBtn->SetActive(!isEnough);
    return isEnough;
}

void BuildingHospitalResCell::ClickSupplyBtn() {
    // If the resource opens at level 10, a ship of level 9 gets the notice, and one of level 10
    // gets the items.
    if (Model<BuildingInfoModel>()->GetShipLevel() < ServerConfigManager::Instance()->GetResOpenLevel().at(type_))
        return UIManager::ShowNoticeByLangueKey("Tips.ResourceNotOpened");
    UIManager::OpenMenuUI(UIName::UI_UseResItem_win, {ResourceModel::TransforQuickUseIdForResource(type_)});
}

#include "alliance/members/HallNotice.h"

#include "city/buildings/BuildingInfoModel.h"
#include "rules/BuildType.h"
#include "ui/windows/UIManager.h"

void TellHallIsMissing() {
    const auto hall = BuildingInfoModel::GetBuildingTypeForId(BuildType::WarShip);
    UIManager::ShowNoticeByLangueKey("Tips.LeagueLocked", {hall->GetUnlockLV()});
}

#include "alliance/members/HallNotice.h"

#include "city/buildings/BuildingInfoModel.h"
#include "rules/BuildType.h"
#include "ui/windows/UIManager.h"

void TellHallIsMissing() {
    const int shipLevel = BuildingInfoModel::GetBuildingTypeForId(BuildType::WarShip)->GetUnlockLV();
    UIManager::ShowNoticeByLangueKey("Tips.LeagueLocked", {shipLevel});
}

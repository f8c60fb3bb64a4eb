#include "alliance/members/HallNotice.h"

#include "city/buildings/BuildingInfoModel.h"
#include "net/ModelManager.h"
#include "rules/BuildType.h"
#include "ui/windows/UIManager.h"

void TellHallIsMissing() {
    const int shipLevel = BuildingInfoModel::GetBuildingTypeForId(BuildType::WarShip)->GetUnlockLV();
    if (Model<BuildingInfoModel>()->GetShipLevel() >= shipLevel)
        return UIManager::ShowNoticeByLangueKey("Tips.LeagueLocked");
    UIManager::ShowNoticeByLangueKey("Tips.LeagueLockedByShip", {shipLevel});
}

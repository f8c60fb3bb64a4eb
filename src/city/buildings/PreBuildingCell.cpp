/*
 * Shows the picture, name and needed level of one required building, and refreshes the text of its
 * button once a second. ChangeData stores the row id, which both the timer and the tap use later.
 */
#include "city/buildings/PreBuildingCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/BuildingUpgradeUI.h"
#include "city/buildings/JobModel.h"
#include "core/OvrenUtils.h"
#include "ui/text/LocalizationMgr.h"

BIND(PreBuildingCell, preBuildingImage, preBuildingName, preBuildingLevel, way, GotoPreBuilding)

void PreBuildingCell::GotoPreBuilding() { BuildingUpgradeUI::GoToPreBuild(buildLevelId_); }

void PreBuildingCell::ChangeData(int, const Value& item) {
    buildLevelId_ = item.As<int>();
    const auto row = BuildingLevelManager::Instance()->GetDataByID(buildLevelId_);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    preBuildingImage->SetSprite(BuildingPicture(*type, row->GetLevel()));
    preBuildingName->SetText(LocalizationMgr::GetTextForKey(type->GetName()));
    preBuildingLevel->SetText(LocalizationMgr::GetTextForKey("UI.Level", {row->GetLevel()}));
    // The cell can be filled again with another row, so the old timer is stopped first; otherwise
    // each refill would add one more.
    CancelCall(&PreBuildingCell::ShowWay);
    CallEvery(1, &PreBuildingCell::ShowWay);
    ShowWay();
}

void PreBuildingCell::ShowWay() {
    const auto job = BuildingUpgradeUI::FindPreBuildJob(buildLevelId_);
    // No job counts as no time left, which selects the "Go" text.
    const int64_t left = job ? job->TimeLeft() : 0;
    way->SetText(left > 0 ? OvrenUtils::GetHoursString(static_cast<int>(left)) : Word("Btn.go"));
}

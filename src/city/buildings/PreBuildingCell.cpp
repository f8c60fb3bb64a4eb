#include "city/buildings/PreBuildingCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/scene/CityManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(PreBuildingCell, preBuildingImage, preBuildingName, preBuildingLevel, GotoPreBuilding)

namespace {

const char* QuestionAbout(JobType job) {
    switch (job) {
        case JobType::Training_Troop: return "Tips.BarracksSpeedUp";
        case JobType::Upgrading_Tech: return "Tips.ResearchSpeedUp";
        case JobType::Treatment: return "Tips.HospitalSpeedUp";
        default: return "Tips.BuildingSpeedup";
    }
}

void OfferSpeedUp(const JobOperation& job) {
    if (job.EndTime() <= OvrenUtils::GetCurrentSeverTime())
        return UIManager::ShowNoticeByLangueKey("Tips.BuildingTroopCollect");
    UIManager::OpenConfirmPopupUI(
        {LocalizationMgr::GetTextForKey(QuestionAbout(job.jobType)), 0, LocalizationMgr::GetTextForKey("Btn.SpeedUp")},
        [block = job.blockId] { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {block}); });
}

}  // namespace

void PreBuildingCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    buildLevelId_ = item.As<int>();
    const auto row = BuildingLevelManager::Instance()->GetDataByID(buildLevelId_);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    preBuildingImage->SetSprite(BuildingPicture(*type));
    preBuildingName->SetText(LocalizationMgr::GetTextForKey(type->GetName()));
    preBuildingLevel->SetText(LocalizationMgr::GetTextForKey("UI.Level", {row->GetLevel()}));
}

void PreBuildingCell::GotoPreBuilding() {
    const int type = BuildingLevelManager::Instance()->GetDataByID(buildLevelId_)->GetType();
    const int block = Model<BuildingInfoModel>()->GetBlockIdByType(type);
    if (const auto job = Model<JobModel>()->GetJobOperationByBlockId(block)) return OfferSpeedUp(*job);
    UIManager::CloseAllUi();
    if (const auto city = CityManager::GetInstance()) city->GoToPreBuild(buildLevelId_);
}

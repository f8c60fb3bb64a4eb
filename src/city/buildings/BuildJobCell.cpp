/*
 * Shows a running job with its picture, name and time left. The job's type decides where its id is
 * looked up: among the technologies for research, among the building levels for other jobs.
 * ClickSpeedUp uses the stored job, so ChangeData has to run first.
 */
#include "city/buildings/BuildJobCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/LibiaryTech.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(BuildJobCell, icon, jobBuildingName, jobTimeTxt, ClickSpeedUp)

void BuildJobCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    job = item.As<Ref<JobOperation>>();
    job->jobType == JobType::Upgrading_Tech ? ShowResearch() : ShowBuilding();
    // The server's clock can be past the end before the job is removed. An end at 100 seen at 103
    // gives 0 and not -3.
    const int64_t left = std::max<int64_t>(0, job->EndTime() - OvrenUtils::GetCurrentSeverTime());
    jobTimeTxt->SetText(OvrenUtils::GetHoursString(static_cast<int>(left), true));
}

void BuildJobCell::ShowBuilding() {
    const auto row = BuildingLevelManager::Instance()->GetDataByID(job->id);
    // A missing row makes `type` null as well, so the one test below also covers the later uses of
    // `row`.
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (!type) return;
    const std::string name = LocalizationMgr::GetTextForKey(type->GetName());
    jobBuildingName->SetText(LocalizationMgr::GetTextForKey("UI.BuildingNameLevel", {row->GetLevel(), name}));
    icon->SetSprite(BuildingPicture(*type));
}

void BuildJobCell::ShowResearch() {
    const auto tech = LibiaryTechManager::Instance()->GetDataByID(job->id);
    jobBuildingName->SetText(LocalizationMgr::GetTextForKey(tech->GetLibiaryTechName()));
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));
}

void BuildJobCell::ClickSpeedUp() { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {job->blockId}); }

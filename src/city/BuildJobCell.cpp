/*
 * Shows one running building job with its picture, name, level and remaining time, and opens the
 * speed-up window for its block. ChangeData stores the job that ClickSpeedUp needs, and works out
 * the time only when it is called.
 */
#include "city/BuildJobCell.h"

#include "city/BuildingInfoModel.h"
#include "city/BuildingPicture.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

BIND(BuildJobCell, icon, jobBuildingName, jobTimeTxt, ClickSpeedUp)

void BuildJobCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    job = item.As<Ref<JobOperation>>();
    const auto row = BuildingLevelManager::Instance()->GetDataByID(job->id);
    // The job's id names a row for one level of a building, and that row leads to the type, which
    // has the name and model.
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (type) {
        const std::string name = LocalizationMgr::GetTextForKey(type->GetName());
        jobBuildingName->SetText(LocalizationMgr::GetTextForKey("UI.BuildingNameLevel", {row->GetLevel(), name}));
        icon->SetSprite(BuildingPicture(*type));
    }
    // A job that ended 10 seconds ago shows 0, not -10.
    const int64_t left = std::max<int64_t>(0, job->EndTime() - OvrenUtils::GetCurrentSeverTime());
    jobTimeTxt->SetText(OvrenUtils::GetHoursString(static_cast<int>(left), true));
}

void BuildJobCell::ClickSpeedUp() { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {job->blockId}); }

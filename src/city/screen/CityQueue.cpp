#include "city/screen/CityQueue.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/CityEntry.h"
#include "content/AssetManager.h"
#include "core/Countdown.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/LibiaryTech.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CityQueue, icon, badge, sleep, work, Lock, target, time, lockReason, progress, picture, freePicture)

std::string CityQueue::NameOfTarget(const JobOperation& job) {
    if (job.jobType == JobType::Upgrading_Tech)
        return LocalizationMgr::GetTextForKey(
            LibiaryTechManager::Instance()->GetDataByID(job.id)->GetLibiaryTechName());
    const auto row = job.IsBuild() ? BuildingLevelManager::Instance()->GetDataByID(job.id) : nullptr;
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    return type ? Word("UI.NameAndNumber", {Word(type->GetName()), row->GetLevel()}) : "";
}

void CityQueue::ShowJob(const Ref<JobOperation>& job) {
    job_ = job;
    sleep->SetActive(!job);
    work->SetActive(bool(job));
    if (Lock) Lock->SetActive(false);
    ShowPicture(false);
    UIManager::SetImageGray(icon, false);
    CancelCall(&CityQueue::CalJobTime);
    ShowBriefly(job ? nullptr : "idle");
    if (!job) return;
    target->SetText(NameOfTarget(*job));
    CalJobTime();
    CallEvery(1, &CityQueue::CalJobTime, UntilNextSecond());
}

void CityQueue::ShowLocked(const std::string& reason) {
    ShowJob(nullptr);
    sleep->SetActive(false);
    Lock->SetActive(true);
    UIManager::SetImageGray(icon, true);
    lockReason->SetText(reason);
    ShowBriefly("locked");
}

// In a large city, shows only the crew's icon with this sign instead of a text, so that more of the city is seen.
// Without a sign, shows the text.
void CityQueue::ShowBriefly(const char* sign) {
    const auto rect = Owner().Rect();
    if (width_ == 0) width_ = rect->Width();
    const bool isBrief = sign && !CityEntry::IsPlayerNew();
    rect->SetWidth(isBrief ? rect->Height() : width_);
    badge->Owner().SetActive(isBrief);
    if (!isBrief) return;
    badge->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(sign, "crew_icon"));
    sleep->SetActive(false);
    Lock->SetActive(false);
}

// Updates the remaining time and the progress. When no time is left, the crew still counts as busy until the end of the
// job has refreshed the main screen.
void CityQueue::CalJobTime() {
    const int64_t left = job_->TimeLeft();
    time->Owner().SetActive(left > 0);
    if (left <= 0) return;
    progress->SetFraction(1 - static_cast<double>(left) / job_->WholeTime());
    time->SetText(OvrenUtils::GetHoursString(static_cast<int>(left)));
    const bool isFree = IsShowFreeSpeedUp(left);
    ShowPicture(isFree);
    if (isFree) CallAttention();
}

// Returns whether to offer finishing the job for free. Demolitions are left out, although they can be finished for
// free, too.
bool CityQueue::IsShowFreeSpeedUp(int64_t left) const {
    return job_->jobType != JobType::Destory_Build && left <= Model<BuildingInfoModel>()->GetFreeSpeedUpTime();
}

void CityQueue::ShowPicture(bool isFree) { icon->SetSprite(isFree ? freePicture : picture); }

// Makes the bubble over the building offer the free finish.
void CityQueue::CallAttention() const {
    const auto city = CityManager::GetInstance();
    if (!city) return;
    const auto wanted =
        job_->jobType == JobType::Upgrading_Tech ? BuildTipsStatus::FreeResearch : BuildTipsStatus::FreeTime;
    Model<BuildingInfoModel>()->DoSameBuildAction(job_->blockId, [&](int block) {
        if (city->GetBuildTipsStatusByBlockId(block) != wanted)
            OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
    });
}

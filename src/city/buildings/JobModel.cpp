#include "city/buildings/JobModel.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ConfigModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "core/AudioManager.h"
#include "core/OvrenTimer.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"

namespace {

// Returns whether the job stays when its time is over: soldiers wait in their building until they are collected.
bool WaitsForCollecting(const JobOperation& job) {
    return job.jobType == JobType::Training_Troop || job.jobType == JobType::Treatment;
}

bool IsDue(const JobOperation& job) { return job.TimeLeft() <= 0; }

// Returns the sound that announces the end of a job, or nothing. Research is announced with its new level, because only
// that tells it from research that the player has cancelled.
std::string_view EndSoundOf(const JobOperation& job) {
    if (job.IsGrowth()) return AudioManager::BuildingFinished;
    if (job.jobType == JobType::Training_Troop) return "troops_trained";
    return job.jobType == JobType::Treatment ? "troops_healed" : "";
}

template <class Condition>
std::vector<JobModel::Job> JobsWith(const OrderedMap<int, JobModel::Job>& jobs, const Condition& condition) {
    std::vector<JobModel::Job> found;
    for (const auto& [block, job] : jobs)
        if (condition(*job)) found.push_back(job);
    return found;
}

}  // namespace

int64_t JobOperation::TimeLeft() const { return EndTime() - OvrenUtils::GetCurrentSeverTime(); }

void JobModel::HideFanPopup(int blockId) {
    const CityManager* city = CityManager::GetInstance();
    if (const auto ring = city ? city->GetFanPopup() : nullptr) ring->HidePopUPByBlockId(blockId);
}

void JobModel::ArmTimer(const JobOperation& job) {
    auto sub = MakeRef<SubTimer>();
    sub->callback = Delegate<void()>(this, &JobModel::UpdateJobStatus);
    sub->callbackTime = static_cast<double>(job.EndTime());
    OvrenTimer::Instance()->AddSubTimer(sub);
}

void JobModel::AddJobOperation(Job job) {
    // Soldiers who have waited since before the login are no news. Neither is a job that the server sends again.
    const Job known = GetJobOperationByBlockId(job->blockId);
    const bool isKnown = known && known->starTime == job->starTime;
    job->isAnnounced = isKnown ? known->isAnnounced : job->TimeLeft() < 0;
    if (job->TimeLeft() >= 0) {
        jobs_.Set(job->blockId, job);
        return ArmTimer(*job);
    }
    // A job that had already ended when the client received it isn't added, unless its soldiers wait to be collected.
    if (jobs_.Contains(job->blockId) || WaitsForCollecting(*job)) jobs_.Set(job->blockId, job);
    UpdateJobStatus();
}

void JobModel::RemoveJobOperationByBlockId(int blockId) {
    HideFanPopup(blockId);
    jobs_.Remove(blockId);
}

void JobModel::RemoveJobByType(JobType::Id type) {
    for (const Job& job : GetJobOperationByType(type)) jobs_.Remove(job->blockId);
}

JobModel::Job JobModel::GetJobOperationByBlockId(int blockId) const {
    const auto buildings = Model<BuildingInfoModel>();
    const Job* job = jobs_.Find(buildings ? buildings->GetDefultSameBuildId(blockId) : blockId);
    return job ? *job : nullptr;
}

std::vector<JobModel::Job> JobModel::GetJobOperationByType(JobType::Id type) const {
    return JobsWith(jobs_, [type](const JobOperation& job) { return job.jobType == type; });
}

std::vector<JobModel::Job> JobModel::GetBuildJobOperations() const {
    return JobsWith(jobs_, [](const JobOperation& job) { return job.IsBuild(); });
}

std::vector<JobModel::Job> JobModel::GetJobOperationNeedHelp() const { return JobsWith(jobs_, IsJobCanCallHelp); }

bool JobModel::IsJobCanCallHelp(const JobOperation& job) {
    return job.HelpId.empty() && (job.jobType == JobType::Upgrading_Build || job.jobType == JobType::Upgrading_Tech ||
                                  job.jobType == JobType::Treatment);
}

int JobModel::GetMoneyForJobSpeedUp(int blockId) const {
    const Job job = GetJobOperationByBlockId(blockId);
    if (!job) return -1;
    const int64_t left = job->TimeLeft();
    if (left <= 0) return -1;
    const bool hasFreeTime = job->IsBuild() || job->jobType == JobType::Upgrading_Tech;
    return ConfigModel::TransformMoneyForTime(static_cast<int32_t>(left), hasFreeTime);
}

void JobModel::UpdateJobStatus() {
    const auto due = JobsWith(jobs_, IsDue);
    for (const Job& job : due)
        if (!WaitsForCollecting(*job)) jobs_.Remove(job->blockId);
    for (const Job& job : due) FinishJob(job);
}

void JobModel::FinishJob(const Job& job) {
    HideFanPopup(job->blockId);
    if (!std::exchange(job->isAnnounced, true)) AudioManager::PlayNews(EndSoundOf(*job));
    if (const auto found = finishers_.find(job->jobType); found != finishers_.end()) found->second(job);
}

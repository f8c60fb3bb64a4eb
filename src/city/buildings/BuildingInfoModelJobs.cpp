#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "city/screen/LocalPopHintManager.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"

namespace {

void Fill(JobOperation& job, const Msg::Job& from) {
    job.id = from.id;
    job.needTime = from.needTime;
    job.starTime = from.starTimeTS;
    job.HelpId = from.helpId;
    job.jobType = static_cast<JobType::Id>(from.jobType);
    job.expire = from.expire;
}

}  // namespace

// Receives all build jobs, which the server sends whenever one changes. Jobs that are missing in the list have ended.
void BuildingInfoModel::ReceiveUpgradeBuildingJobs(const Msg::UpgradeBuildingList& list) {
    for (const auto& job : UpdateAllBuildJob(list.jobList)) {
        if (job->blockId > 0) AddJobOperation(*job);
        if (job->queue_buy_time < 1) continue;
        SecondTeamTime = job->expire;
        startTime = job->queue_buy_time;
    }
    OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
    CityManager* city = CityManager::GetInstance();
    if (const auto screen = city ? city->GetCityObject() : nullptr) screen->RefreshPopHint();
}

// Updates the known build jobs, ends those that the server's list lacks, and returns the new ones.
std::vector<Ref<Msg::Job>> BuildingInfoModel::UpdateAllBuildJob(const std::vector<Ref<Msg::Job>>& jobs) {
    const bool hasSwapped = ResetSwapingJobs();
    const auto model = Model<JobModel>();
    std::vector<Ref<Msg::Job>> fresh = jobs;
    for (const auto& job : model->GetBuildJobOperations()) {
        // Skips a job that has already ended while this loop handled an earlier one.
        if (model->GetJobOperationByBlockId(job->blockId) != job) continue;
        const auto found = std::find_if(fresh.begin(), fresh.end(), [&](const auto& pushed) {
            return pushed->blockId == job->blockId && pushed->id == job->id;
        });
        if (found != fresh.end()) {
            Fill(*job, **found);
            fresh.erase(found);
            model->AddJobOperation(job);  // sets a new timer, because the job's end may have changed
            DoSameBuildAction(job->blockId,
                              [](int block) { OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block); });
            continue;
        }
        const bool wasSwapped = std::find(CreatJobs.begin(), CreatJobs.end(), job->blockId) != CreatJobs.end();
        model->RemoveJobOperationByBlockId(job->blockId);
        if (!wasSwapped) model->FinishJob(job);
    }
    // CreatJobs contains the blocks whose unfinished buildings have been swapped. It is kept during the first list
    // after the swap, because the second list needs it, too.
    if (!hasSwapped) CreatJobs.clear();
    return fresh;
}

void BuildingInfoModel::AddJobOperation(const Msg::Job& from) {
    const auto jobs = Model<JobModel>();
    auto job = MakeRef<JobOperation>();
    Fill(*job, from);
    job->blockId = from.blockId;
    job->preNeedTime = from.preNeedTime;
    // If the first build queue is occupied, this job runs in the second.
    const auto running = jobs->GetBuildJobOperations();
    job->isVip = !running.empty() &&
                 std::none_of(running.begin(), running.end(), [](const auto& other) { return other->isVip; });
    jobs->AddJobOperation(job);

    const BuildingRow target = BuildingLevelManager::Instance()->GetDataByID(job->id);
    const bool isNew = target && job->jobType == JobType::Create_Build;
    DoSameBuildAction(job->blockId, [&](int block) {
        CityManager* city = CityManager::GetInstance();
        if (city && isNew && !GetBuildingDataForBlockId(block)) city->CreateBuilding(block, target, /*isCreate=*/true);
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
    });
}

void BuildingInfoModel::OnBuildJobDue(const Ref<JobOperation>& job) {
    job->needTime = 0;
    NotifyBuildJobFinish(job->blockId, job->id);
    if (const auto hints = LocalPopHintManager::Instance()) hints->DelayShowArmyUpgradeUI(job->blockId);
}

void BuildingInfoModel::NotifyBuildJobFinish(int blockId, int jobId) {
    const auto jobs = Model<JobModel>();
    DoSameBuildAction(blockId, [&](int block) {
        const BuildingRow row = GetBuildingDataForBlockId(block);
        const auto job = jobs->GetJobOperationByBlockId(block);
        if (!row) ShowEnd(block, job ? job->id : jobId);
        jobs->RemoveJobOperationByBlockId(block);
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
        OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
        // If the main ship's new level has arrived before its job ended, the level is announced here. Otherwise it is
        // announced when the level arrives.
        if (row && row->GetType() == BuildType::Ship && row->GetID() == jobId) ShipUpgrade();
    });
}

// Sets the new level of the block at once (0 removes the building), because the server's list is still on its way.
void BuildingInfoModel::ShowEnd(int blockId, int levelId) {
    if (!IsUnLockBlockId(blockId)) return;
    blockIdDatas.Set(blockId, BuildingLevelManager::Instance()->GetDataByID(levelId));
    SortByType();
}

void BuildingInfoModel::OnDestoryJobDue(const Ref<JobOperation>& job) {
    BuildDetailDic.erase(job->blockId);
    ShowEnd(job->blockId, /*levelId=*/0);
    NotifyDestoryJobFinish(job->blockId);
    Model<JobModel>()->UpdateJobStatus();
}

void BuildingInfoModel::NotifyDestoryJobFinish(int blockId) {
    DoSameBuildAction(blockId, [](int block) {
        OvrenEventManager::SendMessage(EventName::RecycleTips, block);
        OvrenEventManager::SendMessage(EventName::RecycleBuilding, block);
        OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
    });
}

// ---- A swap of two blocks

void BuildingInfoModel::CheckJobOnBuild(int blockId) {
    if (const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId)) {
        if (job->jobType == JobType::Create_Build) CreatJobs.push_back(job->blockId);
        if (job->jobType == JobType::Treatment) oldJobs[BuildType::Hospital] = job;
        if (job->jobType == JobType::Upgrading_Tech) oldJobs[BuildType::Library] = job;
    }
    SwapInts.push_back(blockId);
}

void BuildingInfoModel::ForgetSwap() {
    oldJobs.clear();
    CreatJobs.clear();
    SwapInts.clear();
}

void BuildingInfoModel::SwapBuildingNow(int blockId) {
    const auto jobs = Model<JobModel>();
    for (const auto& [type, job] : std::exchange(oldJobs, {})) {
        const int target = GetBlockIdByType(type);
        if (target == job->blockId) continue;
        const auto left = jobs->GetJobOperationByBlockId(job->blockId);
        if (left && left->jobType == job->jobType) jobs->RemoveJobOperationByBlockId(left->blockId);
        job->blockId = target;
        jobs->AddJobOperation(job);
    }
    NotifyDestoryJobFinish(blockId);

    CityManager* city = CityManager::GetInstance();
    if (const BuildingRow row = GetBuildingDataForBlockId(blockId)) {
        BuildDetailDic.emplace(blockId, row->GetLevel());
        if (city) city->CreateBuilding(blockId, row);
    } else {
        BuildDetailDic.erase(blockId);
        const auto job = jobs->GetJobOperationByBlockId(blockId);
        const BuildingRow target = job ? BuildingLevelManager::Instance()->GetDataByID(job->id) : nullptr;
        if (city && target) city->CreateBuilding(blockId, target, /*isCreate=*/true);
    }
    OvrenEventManager::SendMessage(EventName::RefreshBuildTips, blockId);
}

// Removes the jobs of two swapped blocks, because the first list after the swap contains them with their new blocks.
// Returns false if there was no swap.
bool BuildingInfoModel::ResetSwapingJobs() {
    const std::vector<int> blocks = std::exchange(SwapInts, {});
    for (const int block : blocks) {
        Model<JobModel>()->RemoveJobOperationByBlockId(block);
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
    }
    return !blocks.empty();
}

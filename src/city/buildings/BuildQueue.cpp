#include "city/buildings/BuildQueue.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"

BuildQueue FindBuildQueue(int seconds) {
    const size_t running = Model<JobModel>()->GetBuildJobOperations().size();
    if (running == 0) return BuildQueue::Free;
    if (running > 1) return BuildQueue::Full;
    if (Model<VipModel>()->GetVipLevel() >= ServerConfigManager::Instance()->GetActivationSecondQueueLv())
        return BuildQueue::Free;
    const auto buildings = Model<BuildingInfoModel>();
    if (buildings->GetSecondTeamStartTime() == 0) return BuildQueue::SecondNeverHired;
    const int64_t left = buildings->GetSecondTeamTime() - OvrenUtils::GetCurrentSeverTime();
    return left > 0 && left >= seconds ? BuildQueue::Free : BuildQueue::SecondLeavesTooEarly;
}

Delegate<void()> SetJobAside(int blockId) {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (!job) return {};
    Model<JobModel>()->RemoveJobOperationByBlockId(job->blockId);
    return [job] {
        // If the job's time has ended meanwhile, the job is finished and not put back.
        if (job->TimeLeft() <= 0) return Model<JobModel>()->FinishJob(job);
        Model<JobModel>()->AddJobOperation(job);
        // The countdown in the bubble over the building stopped when the job was removed. These events start it again.
        for (const EventName name : {EventName::RecycleTips, EventName::RefreshBuildTips})
            OvrenEventManager::SendMessage(name, job->blockId);
    };
}

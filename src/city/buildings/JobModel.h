#pragma once
#include "engine/OrderedMap.h"
#include "net/BaseModel.h"
#include "rules/JobType.h"

enum class SubJobType : int32_t { Idle = 0, Training_Troop = 1, Upgrading_Army = 2 };

// Something that takes time on a block of the city. Whoever files a job may change it in place.
struct JobOperation {
    int blockId = 0;  // of a building on several blocks: the lowest
    int count = 0;    // soldiers that are trained or healed
    int expire = -1;
    std::string HelpId;  // empty: the alliance has not been asked for help
    int id = 0;          // what comes out: a building-level row, a kind of troop, a technology
    JobType::Id jobType = JobType::Idle;
    int needTime = 0;     // seconds from the start
    int preNeedTime = 0;  // before it was shortened
    int64_t starTime = 0;
    bool isVip = false;  // it runs in the second build queue
    SubJobType subType = SubJobType::Idle;

    int64_t EndTime() const { return starTime + needTime; }
    int64_t TimeLeft() const;                                               // seconds; below 1: its time is over
    int WholeTime() const { return std::max({1, preNeedTime, needTime}); }  // of which progress tells a part
    bool IsGrowth() const { return jobType == JobType::Create_Build || jobType == JobType::Upgrading_Build; }
    bool IsBuild() const { return IsGrowth() || jobType == JobType::Destory_Build; }
};

// The jobs of the city, one for each block, and the clock that finishes them.
class JobModel : public BaseModel {
public:
    using Job = Ref<JobOperation>;
    using Finisher = Delegate<void(const Job&)>;

    void AddJobOperation(Job job);
    void RemoveJobOperationByBlockId(int blockId);
    void RemoveJobByType(JobType::Id type);

    // The job of the building that stands on the block, or nothing.
    Job GetJobOperationByBlockId(int blockId) const;
    std::vector<Job> GetJobOperationByType(JobType::Id type) const;
    std::vector<Job> GetBuildJobOperations() const;  // those that take a build queue
    std::vector<Job> GetJobOperationNeedHelp() const;
    static bool IsJobCanCallHelp(const JobOperation& job);

    // What it costs in diamonds to finish the block's job now; -1 when there is nothing to pay for.
    int GetMoneyForJobSpeedUp(int blockId) const;
    bool IsFreeJob(int blockId) const { return GetMoneyForJobSpeedUp(blockId) == 0; }

    // The model whose jobs these are says here how they end.
    void SetFinisher(JobType::Id type, Finisher finisher) { finishers_[type] = std::move(finisher); }
    void FinishJob(const Job& job);
    void UpdateJobStatus();  // finishes what is due

    static void HideFanPopup(int blockId);  // what could be done on the block no longer fits

    void InitAddServerMsgHandler() override {}

private:
    void ArmTimer(const JobOperation& job);

    OrderedMap<int, Job> jobs_;
    std::map<JobType::Id, Finisher> finishers_;
};

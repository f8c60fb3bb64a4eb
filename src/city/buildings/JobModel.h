#pragma once
#include "net/BaseModel.h"
#include "rules/JobType.h"

enum class SubJobType : int32_t { Idle = 0, Training_Troop = 1, Upgrading_Army = 2 };

// A job that occupies a block of the city for some time. The code that added a job may change it in place.
struct JobOperation {
    int blockId = 0;  // id of the building's block; if it covers several, the lowest
    int count = 0;    // number of soldiers that are trained or healed
    int expire = -1;
    std::string HelpId;  // id of the request for help; empty if the alliance has not been asked
    int id = 0;          // id of the result: a building's level, a kind of soldiers or a technology
    JobType::Id jobType = JobType::Idle;
    int needTime = 0;     // duration in seconds
    int preNeedTime = 0;  // duration in seconds before the job was shortened
    int64_t starTime = 0;
    bool isVip = false;  // whether the job runs in the second build queue
    SubJobType subType = SubJobType::Idle;
    bool isAnnounced = false;  // whether the player has heard that the job is over
    bool isLeftToRun = false;  // whether the player could have finished the job with speed-ups, and has saved them

    int64_t EndTime() const { return starTime + needTime; }
    int64_t TimeLeft() const;  // seconds until the job ends; below 1 if it is over
    // Returns the duration that counts as 100 % of the progress, in seconds.
    int WholeTime() const { return std::max({1, preNeedTime, needTime}); }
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

    // Returns the job of the building that stands on the block, or nothing.
    Job GetJobOperationByBlockId(int blockId) const;
    std::vector<Job> GetJobOperationByType(JobType::Id type) const;
    std::vector<Job> GetBuildJobOperations() const;  // jobs that occupy a build queue
    std::vector<Job> GetJobOperationNeedHelp() const;
    static bool IsJobCanCallHelp(const JobOperation& job);

    // Returns the price in diamonds of finishing the block's job now. It is 0 if the rest of the job is free, and -1 if
    // the block has no job or its time is over.
    int GetMoneyForJobSpeedUp(int blockId) const;
    bool IsFreeJob(int blockId) const { return GetMoneyForJobSpeedUp(blockId) == 0; }

    // Sets what happens when a job of this type ends. Each model does this for its own jobs.
    void SetFinisher(JobType::Id type, Finisher finisher) { finishers_[type] = std::move(finisher); }
    void FinishJob(const Job& job);
    void UpdateJobStatus();  // finishes all jobs whose time is over

    static void HideFanPopup(int blockId);  // hides the ring of buttons if it is open around this block

private:
    void ArmTimer(const JobOperation& job);

    OrderedMap<int, Job> jobs_;
    std::map<JobType::Id, Finisher> finishers_;
};

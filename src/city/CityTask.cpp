#include "app/ServerRecords.h"
#include "city/BuildingInfoModel.h"
#include "city/City.h"
#include "core/AudioManager.h"
#include "engine/text/Text.h"
#include "gds/MainTask.h"
#include "gds/TaskTypeNew.h"
#include "msg/task.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "player/ItemInfoEntity.h"
#include "protocol/RouteName.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

namespace {

enum TaskState { kRunning = 1, kDone = 2 };
enum TaskKind { kBuild = 1101, kUpgrade = 1102 };
enum Description { kResource = 1, kBuilding = 2 };  // what a parameter of a task's text stands for
constexpr int kMainTask = 1;                        // among the lists of tasks

// What can be taken comes first.
Ref<Msg::TaskInfo> FindTask() {
    const auto model = Model<TaskModel>();
    const auto tasks = model ? model->Get<Msg::MainTasks>() : nullptr;
    if (!tasks) return nullptr;
    for (const int state : {kDone, kRunning})
        for (const auto& task : tasks->Tasks)
            if (task->State == state) return task;
    return nullptr;
}

std::string TextOf(const Ovren::GDS::MainTask& task) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(task.GetTaskTarget());
    const auto& parameters = task.GetTaskTargetParameter();
    Values shown;
    for (size_t i = 0; i < parameters.size(); ++i) {
        const int description = kind && i < kind->GetDescriptionType().size() ? kind->GetDescriptionType()[i] : 0;
        const auto building =
            description == kBuilding ? BuildingInfoModel::GetBuildingTypeForId(parameters[i]) : nullptr;
        if (building)
            shown.push_back(LocalizationMgr::GetTextForKey(building->GetName()));
        else if (description == kResource)
            shown.push_back(LocalizationMgr::GetTextForKey("Resource.R" + std::to_string(parameters[i])));
        else
            shown.push_back(parameters[i]);
    }
    return LocalizationMgr::GetTextForKey(task.GetDescribe(), shown);
}

// Where one is being built, or can be.
int FindPlot(int buildType) {
    for (const auto& job : Model<JobModel>()->GetJobOperationByType(JobType::Create_Build))
        if (job->id / 100 == buildType) return job->blockId;
    const auto buildings = Model<BuildingInfoModel>();
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    if (!type || type->GetBuildPos().size() < 2) return 0;
    for (int block = type->GetBuildPos()[0]; block <= type->GetBuildPos()[1]; ++block)
        if (buildings->IsUnLockBlockId(block) && !buildings->GetBuildingDataForBlockId(block)) return block;
    return 0;
}

void TakeReward(const Ovren::GDS::MainTask& task) {
    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const auto& reward : task.GetRewardShow())
        if (reward.size() > 2)
            rewards.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = reward[1], .count = reward[2]}));
    AskServer(RouteName::GetMainTaskReward, Msg::GetMainTaskReward{.TaskId = task.GetID(), .TaskType = kMainTask},
              [rewards] { UIManager::OpenRewardsTips(rewards); });
}

}  // namespace

void City::InitTaskTips() {
    const auto task = FindTask();
    const auto row = task ? MainTaskManager::Instance()->GetDataByID(task->TaskId) : nullptr;
    taskTipsGo->SetActive(bool(row));
    if (!row) return;
    taskTips->SetText(TextOf(*row));
    doneTaskGo->SetActive(task->State == kDone);
}

void City::ClickTaskTips() {
    const auto task = FindTask();
    const auto row = task ? MainTaskManager::Instance()->GetDataByID(task->TaskId) : nullptr;
    if (!row) return;
    AudioManager::PlaySfx(task->State == kDone ? AudioManager::BtnRewardsSound : AudioManager::BtnNormalSound);
    if (task->State == kDone) return TakeReward(*row);
    const int type = row->GetTaskTargetParameter().empty() ? 0 : row->GetTaskTargetParameter()[0];
    if (row->GetTaskTarget() == kBuild)
        ClickJobBuildJobs(FindPlot(type));
    else if (row->GetTaskTarget() == kUpgrade)
        ClickJobBuildJobs(Model<BuildingInfoModel>()->GetBlockIdByType(type));
}

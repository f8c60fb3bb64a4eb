#include "app/App.h"
#include "city/BuildingInfoModel.h"
#include "city/City.h"
#include "city/CityManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "events/GuideManager.h"
#include "events/TaskModel.h"
#include "gds/Army.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

namespace {

enum TaskKind { kBuild = 1101, kUpgrade = 1102, kTrain = 1802 };
constexpr int kHighestLevelWithGuide = 14;
constexpr double kBetweenTaps = 0.5, kGuideAfterMove = 3;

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

int BarracksOf(int unitType) {
    for (const auto& [id, unit] : ArmyManager::Instance()->GetAllDataDict())
        if (unit->GetIsPlayer() && unit->GetUnitType() == unitType) return unit->GetBuildId();
    return 0;
}

// The building that the table names for this kind of task.
int BuildingFor(int taskKind) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(taskKind);
    if (!kind) return 0;
    for (const std::string& name : kind->GetNeedBuildingType())
        if (const int type = std::atoi(name.c_str()); type > 0) return type;
    return 0;
}

// Where in the city it is done; 0 when that is elsewhere.
int BlockFor(const Ovren::GDS::MainTask& task) {
    const int subject = task.GetTaskTargetParameter().empty() ? 0 : task.GetTaskTargetParameter()[0];
    if (task.GetTaskTarget() == kBuild) return FindPlot(subject);
    const int type = task.GetTaskTarget() == kUpgrade ? subject
                     : task.GetTaskTarget() == kTrain ? BarracksOf(subject)
                                                      : BuildingFor(task.GetTaskTarget());
    const int block = type > 0 ? Model<BuildingInfoModel>()->GetBlockIdByType(type) : 0;
    return block > 0 ? block : FindPlot(type);
}

}  // namespace

void City::InitTaskTips() {
    const auto model = Model<TaskModel>();
    const auto task = model ? model->GetCityTaskTips() : std::nullopt;
    const auto row = task ? MainTaskManager::Instance()->GetDataByID(task->taskId) : nullptr;
    taskTipsGo->SetActive(bool(row));
    if (!row) return HideTaskGuide();
    const bool isChapterDone = task->chapterRewardFlag && !model->IsStoryTaskCanGetRewards();
    taskIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
        task->plotId > 0 ? "UI_pnl_Ploticon" : "City_MainTaskIcon", AssetManager::Atlas_Main));
    taskTips->SetText(isChapterDone ? LocalizationMgr::GetTextForKey("Tips.ChapterEnd", {task->plotId})
                                    : TaskModel::GetTaskDesc(*row));
    doneTaskGo->SetActive(isChapterDone || task->state == TaskModel::kDone);
}

void City::ClickTaskTips() {
    HideTaskGuide();
    const auto model = Model<TaskModel>();
    const auto task = model->GetCityTaskTips();
    if (!task || IsCallPending(&City::CheckWaitForClickCityUi)) return;
    CallAfter(kBetweenTaps, &City::CheckWaitForClickCityUi);
    const bool isDone = task->chapterRewardFlag || task->state == TaskModel::kDone;
    AudioManager::PlaySfx(isDone ? AudioManager::BtnRewardsSound : AudioManager::BtnNormalSound);
    if (task->chapterRewardFlag && model->IsStoryTaskCanGetRewards())
        UIManager::ShowNoticeByLangueKey("Tips.FirstReceiveChapterReward");
    else if (task->chapterRewardFlag)
        model->GetChapterReward();
    else if (isDone)
        model->GetMainTaskReward(*task);
    else if (const auto row = MainTaskManager::Instance()->GetDataByID(task->taskId))
        GoToTask(*row);
}

void City::GoToTask(const Ovren::GDS::MainTask& task) {
    const int block = BlockFor(task);
    const auto city = CityManager::GetInstance();
    const bool isToBuild = task.GetTaskTarget() == kBuild && !Model<JobModel>()->GetJobOperationByBlockId(block);
    if (city && block > 0 && isToBuild)
        city->GoToPlot(block, task.GetTaskTargetParameter()[0]);
    else
        ClickJobBuildJobs(block);
}

// ---- A player who is new and does nothing for a while is shown his task.

void City::IsShowTaskGuide() {
    const auto player = Model<PlayerInfoModel>();
    CancelCall(&City::ShowTaskGuide);
    if (!UIManager::CurrentUI() || App::GetGameMode() != GameMode::City || player->GetFTE() ||
        player->GetPlayerInfo()->level > kHighestLevelWithGuide)
        return;
    CallAfter(ServerConfigManager::Instance()->GetTaskClickInterval(), &City::ShowTaskGuide);
}

void City::ShowTaskGuide() {
    if (UIManager::CurrentUI() && taskTipsGo->IsActiveInScene()) GuideManager::PointAt(taskTipsGo);
}

void City::HideTaskGuide() {
    CancelCall(&City::ShowTaskGuide);
    GuideManager::HidePoint();
}

// He looks around. The finger stays a little longer, and comes again when he has come to rest.
void City::ReceiveEndCameraMove() {
    if (!GuideManager::IsHaveFingerGuide()) return IsShowTaskGuide();
    CallAfter(kGuideAfterMove, [this] {
        HideTaskGuide();
        IsShowTaskGuide();
    });
}

#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "gds/Army.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "gds/UnlockTable.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/HasWindow.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTutorial.h"

namespace {

enum TaskKind { kBuild = 1101, kUpgrade = 1102, kOpenLand = 1103, kTrain = 1802 };
constexpr int kOpensWindow = 60001;  // a step that leads there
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

// The first land that the player has not opened yet; 0 when all is his.
int LockedLand() {
    const auto buildings = Model<BuildingInfoModel>();
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict())
        if (!area->GetIncludeLand().empty() && !buildings->IsUnLockBlockId(area->GetIncludeLand().front()))
            return area->GetIncludeLand().front();
    return 0;
}

// Nothing for what is done in the city.
std::string WindowFor(int taskKind) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(taskKind);
    const bool hasOne = kind && !kind->GetTypeGroup().empty() && kind->GetTypeGroup()[0] == kOpensWindow;
    return hasOne && !kind->GetNeedBtn().empty() ? kind->GetNeedBtn()[0] : "";
}

// Where in the city it is done; 0 when that is elsewhere.
int BlockFor(const TaskGoal& goal) {
    if (goal.kind == kBuild) return FindPlot(goal.Subject());
    if (goal.kind == kOpenLand) return LockedLand();
    const int type = goal.kind == kUpgrade ? goal.Subject()
                     : goal.kind == kTrain ? BarracksOf(goal.Subject())
                                           : BuildingFor(goal.kind);
    const int block = type > 0 ? Model<BuildingInfoModel>()->GetBlockIdByType(type) : 0;
    return block > 0 ? block : FindPlot(type);
}

// Then the finger is not the main screen's.
bool IsPlayerLed() {
    const auto tutorial = UIManager::Instance()->GetTutorial();
    return tutorial && (tutorial->IsForced() || tutorial->IsInGuide());
}

}  // namespace

void City::InitTaskTips() {
    const auto model = Model<TaskModel>();
    const auto task = model->GetCityTaskTips();
    if (!task) {
        taskTipsGo->SetActive(false);
        CancelCall(&City::ShowTaskGuide);
        return HideGuide();
    }
    const auto sprite = [](const char* name) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_Main);
    };
    taskIcon->SetSprite(sprite(task->plotId == 0 ? "City_MainTaskIcon" : "UI_pnl_Ploticon"));
    taskBg->SetSprite(sprite(task->plotId == 0 ? "UI_pnl_LeftBlack" : "UI_pnl_plotbg"));
    doneTaskGo->SetActive(task->state == TaskState::Done);
    if (task->plotId > 0 && model->IsLevelOpen()) {
        taskTips->SetText(Word("Tips.ChapterBegin", {task->plotId}));
    } else if (task->chapterRewardFlag && !model->IsStoryTaskCanGetRewards()) {
        taskTips->SetText(Word("Tips.ChapterEnd", {task->plotId}));
        doneTaskGo->SetActive(true);
    } else {
        ShowTaskText(task->taskId);
    }
    taskTipsGo->SetActive(true);
}

void City::ShowTaskText(int taskId) {
    const auto row = MainTaskManager::Instance()->GetDataByID(taskId);
    taskTips->SetText(row ? TaskModel::GetTaskDesc(TaskGoal(*row), row->GetDescribe()) : "");
    if (!row) OvrenDebug::LogError(fmt::format("{}任务不存在", taskId));
}

void City::ClickTaskTips() {
    HideTaskGuide(false);
    const auto model = Model<TaskModel>();
    const auto task = model->GetCityTaskTips();
    if (!task) return;
    if (task->chapterRewardFlag && model->IsStoryTaskCanGetRewards()) {
        AudioManager::PlaySfx(AudioManager::BtnNormalSound);
        UIManager::ShowNoticeByLangueKey("Tips.FirstReceiveChapterReward");
    } else if (task->chapterRewardFlag) {
        AudioManager::PlaySfx(AudioManager::BtnRewardsSound);
        model->GetChapterReward();
    } else if (task->state == TaskState::Done) {
        AudioManager::PlaySfx(AudioManager::BtnRewardsSound);
        model->GetMainTaskReward(task->taskId, task->plotId < 1 ? TaskModel::List::Main : TaskModel::List::Story);
    } else if (!IsCallPending(&City::CheckWaitForClickCityUi)) {
        CallAfter(kBetweenTaps, &City::CheckWaitForClickCityUi);
        AudioManager::PlaySfx(AudioManager::BtnNormalSound);
        if (const auto row = MainTaskManager::Instance()->GetDataByID(task->taskId)) GoToTask(TaskGoal(*row));
    }
}

void City::GoToTask(const TaskGoal& goal) {
    if (const std::string window = WindowFor(goal.kind); HasWindow(window)) {
        UIManager::OpenMenuUI(window);
        return;
    }
    const int block = BlockFor(goal);
    const auto city = CityManager::GetInstance();
    const bool isToBuild = goal.kind == kBuild && !Model<JobModel>()->GetJobOperationByBlockId(block);
    if (city && block > 0 && isToBuild)
        city->GoToPlot(block, goal.Subject());
    else
        block > 0 ? ClickJobBuildJobs(block) : CheckBuildCanUpgrade();
}

// ---- A player who is new and does nothing for a while is shown his task.

void City::IsShowTaskGuide() {
    const auto player = Model<PlayerInfoModel>();
    if (!UIManager::CurrentUI() || App::GetGameMode() != GameMode::City || player->GetFTE() ||
        player->GetPlayerInfo()->level > kHighestLevelWithGuide || IsCallPending(&City::ShowTaskGuide) || IsPlayerLed())
        return;
    InitTaskTips();
    if (taskTipsGo->IsActive())
        CallAfter(ServerConfigManager::Instance()->GetTaskClickInterval(), &City::ShowTaskGuide);
}

void City::ShowTaskGuide() {
    if (!IsPlayerLed() && UIManager::CurrentUI() && taskTipsGo->IsActiveInScene())
        UIManager::GetGuideManager()->PointAt(taskTipsGo);
}

// While he looks around, the finger stays a little longer.
void City::HideTaskGuide(bool isInMove) {
    if (IsCallPending(&City::ShowTaskGuide)) {
        HideGuide();
        return CancelCall(&City::ShowTaskGuide);
    }
    if (Model<PlayerInfoModel>()->GetFTE()) return;
    if (!isInMove || !UIManager::GetGuideManager()->IsHaveFingerGuide()) return WaitToHideGuide();
    if (!IsPlayerLed() && !IsCallPending(&City::WaitToHideGuide)) CallAfter(kGuideAfterMove, &City::WaitToHideGuide);
}

void City::HideGuide() {
    if (!IsPlayerLed()) UIManager::GetGuideManager()->HidePoint();
}

// It comes again when he has come to rest.
void City::WaitToHideGuide() {
    HideGuide();
    CancelCall(&City::WaitToHideGuide);
    IsShowTaskGuide();
}

void City::ReceiveEndCameraMove() {
    UIManager::GetGuideManager()->IsHaveFingerGuide() ? HideTaskGuide(true) : IsShowTaskGuide();
}

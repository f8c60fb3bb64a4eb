#include "app/App.h"
#include "city/screen/City.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kHighestLevelWithGuide = 14;
constexpr double kBetweenTaps = 0.5, kGuideAfterMove = 3;

// Then the finger is not the main screen's.
bool IsPlayerLed() { return GuideManager::IsInNewPlayerGuide() || OvrenTaskManager::IsInGuide(); }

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
    if (task->plotId > 0 && model->IsLevelOpen()) return taskTips->SetText(Word("Tips.ChapterBegin", {task->plotId}));
    if (task->chapterRewardFlag && !model->IsStoryTaskCanGetRewards()) {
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
        model->GetChapterReward(task->plotId, {this, &City::InitTaskTips});
    } else if (task->state == TaskState::Done) {
        AudioManager::PlaySfx(AudioManager::BtnRewardsSound);
        model->GetMainTaskReward(task->taskId, task->plotId < 1 ? TaskModel::List::Main : TaskModel::List::Story, [] {
            OvrenEventManager::SendMessage(EventName::Refresh_MainTask);
            OvrenEventManager::SendMessage(EventName::Refresh_CityTask);
        });
    } else if (!IsCallPending(&City::CheckWaitForClickCityUi)) {
        CallAfter(kBetweenTaps, &City::CheckWaitForClickCityUi);
        AudioManager::PlaySfx(AudioManager::BtnNormalSound);
        OvrenTaskManager::Instance()->StartTaskNormalGuide(task->taskId);
    }
}

// ---- A player who is new and does nothing for a while is shown his task.

void City::IsShowTaskGuide() {
    const auto player = Model<PlayerInfoModel>();
    if (!UIManager::CurrentUI() || App::GetGameMode() != GameMode::City || player->GetFTE() ||
        player->GetPlayerInfo()->level > kHighestLevelWithGuide || IsCallPending(&City::ShowTaskGuide) ||
        OvrenTaskManager::IsStartTaskGuide())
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
    if (OvrenTaskManager::IsInGuide()) return UIManager::GetGuideManager()->SetPositinWhenMoveCamera();
    if (!IsCallPending(&City::WaitToHideGuide)) CallAfter(kGuideAfterMove, &City::WaitToHideGuide);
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

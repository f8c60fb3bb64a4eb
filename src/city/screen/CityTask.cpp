#include "city/screen/CityTask.h"

#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/LocalPopHintManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "gds/DailyTask.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/model/WorldItemModel.h"

namespace {

constexpr int kHighestLevelWithGuide = 14;
constexpr double kTapInterval = 0.5, kGuideAfterMove = 3;
// Seconds before the sound of a reached goal. The sounds of its reason, such as a new building and its power, come
// first.
constexpr double kAfterReason = 1.4;

// Returns whether a guide leads the player. The pointing finger then belongs to the guide, so the main screen must not
// hide it.
bool IsPlayerLed() { return GuideManager::IsInNewPlayerGuide() || OvrenTaskManager::IsInGuide(); }

int FindMissionFor(const DailyTaskEntity& fight) {
    return ChapterChooseHero::FindMissionForFight(TaskGoal(*fight.dailyTask));
}

void ShowFight(const Ref<Msg::MarchRecord>& march) {
    UIManager::ShowNoticeByLangueKey("March.OnTheWay");
    AudioManager::PlaySfx("march_leaves");
    if (const auto& map = WorldMapManager::Instance()) map->AutoFollowTroop(march, *march->toPoint, {});
}

// Announces a new level of the main ship if that is still to come. The way to the task would keep it waiting, and
// players who are always faster would miss it, with the guide that follows it. Returns whether there was something to
// show.
bool AnnounceShip() {
    if (App::GetGameMode() != GameMode::City || !UIManager::CurrentUI() ||
        !Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship))
        return false;
    LocalPopHintManager::Instance()->isMorning = false;  // the player has tapped the task, so nothing is held back
    LocalPopHintManager::Instance()->RefreshTips();
    return !UIManager::CurrentUI() || LocalPopHintManager::IsBusy();
}

}  // namespace

BIND(CityTask, taskTipsGo, taskGo, doneTaskGo, waitGo, waitTime, taskIcon, taskBg, taskTips, ClickTaskTips)

void CityTask::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Refresh_CityTask, this, &CityTask::InitTaskTips);
    OvrenEventManager::RegisterMessage(EventName::Refresh_CityProgress, this, &CityTask::InitTaskTips);
    OvrenEventManager::RegisterMessage(EventName::Refresh_UnGetRewards, this, &CityTask::InitTaskTips);
    OvrenEventManager::RegisterMessage(EventName::MarchTroop_Init, this, &CityTask::InitTaskTips);
    OvrenEventManager::RegisterMessage(EventName::MarchTroop_Update, this, &CityTask::InitTaskTips);
    OvrenEventManager::RegisterMessage(EventName::RefreshHeroArchaeologyUi, this, &CityTask::InitTaskTips);
    OvrenEventManager::RegisterMessage(EventName::EndCameraMove, this, &CityTask::ReceiveEndCameraMove);
    OvrenEventManager::RegisterMessage(EventName::StoryTaskFinish, this, &CityTask::StorytaskFinish);
}

void CityTask::OnDisable() { CancelCall(&CityTask::WaitToHideGuide); }

void CityTask::InitTaskTips() {
    const auto model = Model<TaskModel>();
    const auto task = model->GetCityTaskTips();
    if (!task) {
        taskTipsGo->SetActive(false);
        CancelCall(&CityTask::ShowTaskGuide);
        return HideGuide();
    }
    taskTipsGo->SetActive(true);
    const auto sprite = [](const char* name) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_Main);
    };
    taskIcon->SetSprite(sprite(task->plotId == 0 ? "City_MainTaskIcon" : "UI_pnl_Ploticon"));
    taskBg->SetSprite(sprite(task->plotId == 0 ? "UI_pnl_LeftBlack" : "UI_pnl_plotbg"));
    // While the tip announces a new chapter, a tap opens the book, whatever the task waits for.
    wait_ = Countdown::Until(model->IsLevelOpen() ? 0 : task->waitsUntil);
    ShowWait();
    const bool isDone = task->state == TaskState::Done;
    doneTaskGo->SetActive(isDone);
    const int shown = task->ofToday ? -task->ofToday->dailyTask->GetID() : task->taskId;
    if (isDone && shown == openTask_) CallAfter(kAfterReason, &CityTask::AnnounceGoal);
    openTask_ = isDone ? 0 : shown;
    fightMission_ = 0;
    // A tap on a finished task takes its reward, so the tip then names the task and not the new chapter.
    if (task->plotId > 0 && model->IsLevelOpen() && task->state != TaskState::Done)
        return taskTips->SetText(Word("Tips.ChapterBegin", {task->plotId}));
    if (task->chapterRewardFlag && !model->IsStoryTaskCanGetRewards()) {
        taskTips->SetText(Word("Tips.ChapterEnd", {task->plotId}));
        doneTaskGo->SetActive(true);
    } else {
        ShowTaskText(*task);
    }
}

void CityTask::ShowWait() {
    waitGo->SetActive(!wait_.IsOver());
    CancelCall(&CityTask::ShowWait);
    if (wait_.IsOver()) return;
    waitTime->SetText(OvrenUtils::GetHoursString(wait_.Left()));
    CallAfter(UntilNextSecond(), &CityTask::ShowWait);
}

void CityTask::AnnounceGoal() {
    if (doneTaskGo->IsActive()) AudioManager::PlaySfx("goal_reached");
}

void CityTask::ShowTaskText(const CityTaskTipsEntity& task) {
    if (task.ofToday && task.ofToday->IsFight()) {
        fightMission_ = FindMissionFor(*task.ofToday);
        return taskTips->SetText(TaskModel::DescribeFight(*task.ofToday->dailyTask, fightMission_));
    }
    const auto row = MainTaskManager::Instance()->GetDataByID(task.taskId);
    if (!row && !task.ofToday) {
        taskTips->SetText("");
        return OvrenDebug::LogError(fmt::format("{}任务不存在", task.taskId));
    }
    const TaskGoal goal = task.ofToday ? TaskGoal(*task.ofToday->dailyTask) : TaskGoal(*row);
    std::string text =
        TaskModel::GetTaskWithoutJoke(goal, task.ofToday ? task.ofToday->dailyTask->GetDescribe() : row->GetDescribe());
    const auto first = task.state == TaskState::Running && goal.kind == TaskKindId::Upgrade
                           ? TaskModel::FindWorkBefore(goal.parameters.at(0))
                           : nullptr;
    // The level of a building stands on the building itself.
    if (first) {
        const auto building = BuildingTypeManager::Instance()->GetDataByID(first->GetType());
        text += "\n" + Word("Tips.First", {Word(building->GetName()), first->GetLevel()});
    } else if (task.state == TaskState::Running && goal.Amount() > 1 && goal.kind != TaskKindId::Upgrade) {
        if (text.ends_with(')'))
            text.resize(std::min(text.rfind(" ("), text.size()));  // the amount, which follows anyway
        text += "\n" + Word("UI.TaskSchedule", {task.value, goal.Amount()});
    } else if (task.state == TaskState::Running && TaskModel::CanSpeedUp(task.taskId)) {
        text += "\n" + Word("Tips.SpeedUpsSuffice");
    }
    taskTips->SetText(text);
}

void CityTask::ClickTaskTips() {
    HideTaskGuide(false);
    const auto model = Model<TaskModel>();
    const auto task = model->GetCityTaskTips();
    if (!task) return;
    if (task->chapterRewardFlag && model->IsStoryTaskCanGetRewards()) {
        AudioManager::PlaySfx(AudioManager::BtnNormalSound);
        UIManager::ShowNoticeByLangueKey("Tips.FirstReceiveChapterReward");
    } else if (task->chapterRewardFlag) {
        // The ship's new level is often the chapter's last goal. The window that celebrates it comes before the reward,
        // because the next chapter would open over it.
        const std::string window = UIManager::GetCurrentUIName();
        if (window == UIName::UI_BaseLevelUp_fulltips) return;
        // The level is announced on the main screen, so the map of missions closes first.
        const bool isShipNew = !IsPlayerLed() && Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship);
        if (isShipNew && window == UIName::UI_Expedition) UIManager::CloseAllUi();
        if (isShipNew && AnnounceShip()) return;
        AudioManager::PlaySfx(AudioManager::BtnRewardsSound);
        model->GetChapterReward(task->plotId, {this, &CityTask::InitTaskTips});
    } else if (task->state == TaskState::Done) {
        AudioManager::PlaySfx(AudioManager::BtnRewardsSound);
        if (task->ofToday) return model->ClaimDay();
        model->GetMainTaskReward(task->taskId, task->plotId < 1 ? TaskModel::List::Main : TaskModel::List::Story, [] {
            OvrenEventManager::SendMessage(EventName::Refresh_MainTask);
            OvrenEventManager::SendMessage(EventName::Refresh_CityTask);
        });
    } else if (!HasJustBeenClicked()) {
        CallAfter(kTapInterval, &CityTask::CheckWaitForClickCityUi);
        AudioManager::PlaySfx(AudioManager::BtnNormalSound);
        // While the tip announces a new chapter, it asks the player to open the book.
        if (task->plotId > 0 && model->IsLevelOpen()) return model->OpenStorTask();
        const bool isOnMissionMap = UIManager::GetCurrentUIName() == UIName::UI_Expedition;
        if (task->ofToday) {
            if (isOnMissionMap) UIManager::CloseAllUi();  // it opens again with the mission
            if (AnnounceShip()) return;
            if (task->ofToday->IsFight()) {
                const int mission = fightMission_ > 0 ? fightMission_ : FindMissionFor(*task->ofToday);
                UIManager::OpenMenuUI(UIName::UI_Expedition, {mission});
                return;
            }
            const auto row = task->ofToday->dailyTask;
            return OvrenTaskManager::Instance()->StarGuideTask(row->GetParameter(), row->GetTaskType(), row->GetID());
        }
        const auto row = MainTaskManager::Instance()->GetDataByID(task->taskId);
        if (isOnMissionMap && row && row->GetTaskTarget() != TaskKindId::WinMission) UIManager::CloseAllUi();
        if (const auto fight = TaskModel::FindFightUnderWay(task->taskId)) return ShowFight(fight);
        if (AnnounceShip()) return;
        if (row) model->CountStep(*row);
        OvrenTaskManager::Instance()->StartTaskNormalGuide(task->taskId);
    }
}

bool CityTask::HasJustBeenClicked() const { return IsCallPending(&CityTask::CheckWaitForClickCityUi); }

// ---- The finger

void CityTask::IsShowTaskGuide() {
    const auto player = Model<PlayerInfoModel>();
    if (!UIManager::CurrentUI() || App::GetGameMode() != GameMode::City || player->GetFTE() ||
        player->GetPlayerInfo()->level > kHighestLevelWithGuide || IsCallPending(&CityTask::ShowTaskGuide) ||
        OvrenTaskManager::IsStartTaskGuide())
        return;
    InitTaskTips();
    if (taskTipsGo->IsActive())
        CallAfter(ServerConfigManager::Instance()->GetTaskClickInterval(), &CityTask::ShowTaskGuide);
}

void CityTask::ShowTaskGuide() {
    if (!IsPlayerLed() && UIManager::CurrentUI() && taskTipsGo->IsActiveInScene() && wait_.IsOver())
        UIManager::GetGuideManager()->PointAt(taskGo);
}

void CityTask::HideTaskGuide(bool isInMove) {
    if (IsCallPending(&CityTask::ShowTaskGuide)) {
        HideGuide();
        return CancelCall(&CityTask::ShowTaskGuide);
    }
    if (Model<PlayerInfoModel>()->GetFTE()) return;
    if (!isInMove || !UIManager::GetGuideManager()->IsHaveFingerGuide()) return WaitToHideGuide();
    if (OvrenTaskManager::IsInGuide()) return UIManager::GetGuideManager()->SetPositinWhenMoveCamera();
    if (!IsCallPending(&CityTask::WaitToHideGuide)) CallAfter(kGuideAfterMove, &CityTask::WaitToHideGuide);
}

void CityTask::HideGuide() {
    if (!IsPlayerLed()) UIManager::GetGuideManager()->HidePoint();
}

// Hides the finger that points at the task, and restarts the time after which it appears.
void CityTask::WaitToHideGuide() {
    HideGuide();
    CancelCall(&CityTask::WaitToHideGuide);
    IsShowTaskGuide();
}

void CityTask::ReceiveEndCameraMove() {
    UIManager::GetGuideManager()->IsHaveFingerGuide() ? HideTaskGuide(true) : IsShowTaskGuide();
}

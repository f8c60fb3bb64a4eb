/*
 * Shows a task of an activity and lets the player claim its reward or go to where it can be done.
 * In ChangeData each subclass turns its list value into a goal, a text key and rewards, and hands
 * them to Show, which keeps them for later clicks. UpdateProcess derives the buttons and the bar
 * from the State of the shared task, so it can run again after a claim or when the cell scrolls.
 */
#include "events/activities/panels/ActivityTaskCell.h"

#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "events/shop/ShopModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ActivityTaskCell, icon, actName, RateProgress, progressBar, GO, GetReward, Finish, claimable, ActivityTask)
BIND(ActivityType2InfoCell, GetActivityRewards, OpenGoBtn)
BIND(ActivityType13InfoCell, GetActivityRewards, OpenGoBtn)
BIND(SevenDayActivityCell, ClickFinishBtn, ClickGoBtn)

void ActivityTaskCell::Show(const ActivityCellEntity& entity, const TaskGoal& wanted, const std::string& textKey,
                            ActivityRewards::Items rewards) {
    Entity = entity;
    goal.emplace(wanted);
    // Kept because TakeReward needs the same rewards again when the player claims them.
    entitys = std::move(rewards);
    actName->SetText(textKey.empty() ? "" : TaskModel::GetTaskDesc(wanted, textKey));
    // A goal with an enemy of its own shows that enemy; the others show the picture for their kind
    // of task.
    const auto enemy = TaskModel::GetEnemyIcon(wanted);
    icon->SetSprite(enemy ? enemy : TaskModel::GetTaskIcon(wanted.kind));
    ActivityRewards::Show(entitys, ActivityTask, ItemCells, Entity.maskManager, CellName::TaskReward_cell);
    UpdateProcess();
}

void ActivityTaskCell::ScrollCellIndex(int /*index*/) {
    // Before the first Show there is neither a task nor a goal, and UpdateProcess dereferences
    // both.
    if (Entity.taskInfo) UpdateProcess();
}

void ActivityTaskCell::UpdateProcess() {
    const Msg::TaskInfo& task = *Entity.taskInfo;
    // A running task can lose this button: SevenDayActivityCell stops it from advancing once its
    // days are over.
    GO->SetActive(task.State == TaskState::Running && CanAdvance(*Entity.activityInfo));
    GetReward->SetActive(task.State == TaskState::Done);
    claimable->SetActive(task.State == TaskState::Done);
    Finish->SetActive(task.State == TaskState::Taken);
    // Progress is only counted for a running task whose goal has an amount and whose kind has a
    // row in the table.
    const bool isCounted = task.State == TaskState::Running && goal->HasAmount() &&
                           TaskTypeNewManager::Instance()->GetDataByID(goal->kind);
    // A value of 3 with an amount of 4 gives 0.75. The lower bound of 1 prevents a division by
    // zero.
    const double share = isCounted ? static_cast<double>(task.Value) / std::max(1, goal->Amount()) : 0;
    // A task that is no longer running has a full bar, whatever its value; a running one that
    // isn't counted has an empty bar.
    progressBar->SetValue(task.State == TaskState::Running ? share : 1);
    RateProgress->SetText(isCounted ? Word("UI.TaskSchedule", {task.Value, goal->Amount()}) : "");
}

void ActivityTaskCell::TakeReward() {
    // When the response arrives, a push from the server may already have given this cell another task. So the callback
    // only shows the state of the task that the cell has by then.
    ActivityRewards::Claim(Entity.activityInfo->id, Entity.taskInfo, entitys, [self = Handle(this)] {
        if (self) self->UpdateProcess();
    });
}

void ActivityTaskCell::GoToTask() {
    UIManager::CloseWithOutTime(false);
    OvrenTaskManager::Instance()->StarGuideTask(goal->parameters, goal->kind, Entity.taskInfo->TaskId);
}

void ActivityType2InfoCell::ChangeData(int /*index*/, const Value& item) {
    const auto entity = item.As<ActivityCellEntity>();
    const auto row = ActTaskManager::Instance()->GetDataByID(entity.taskInfo->TaskId);
    Show(entity, TaskGoal(row->GetTaskType(), row->GetParameter()), row->GetDescribe(),
         ItemInfoEntity::OfPairs(row->GetReward()));
}

void ActivityType2InfoCell::GetActivityRewards() { TakeReward(); }

void ActivityType2InfoCell::OpenGoBtn() {
    // GoToTask closes windows, so the shop must be opened after it.
    GoToTask();
    UIManager::OpenMenuUI(UIName::UI_Shop, {static_cast<int>(ShopType::Hot)});
}

void ActivityType13InfoCell::ChangeData(int /*index*/, const Value& item) {
    const auto entity = item.As<ActivityCellEntity>();
    const Msg::TaskInfo& task = *entity.taskInfo;
    // The text in the table leaves out an amount of 1. Tasks of the operator have no row.
    const auto row = ActTaskManager::Instance()->GetDataByID(task.TaskId);
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(task.taskType);
    // The row's text only fits if the server gave the task the same kind as the table does.
    // Otherwise the text of the kind is used, and without a row for the kind the name stays blank.
    const bool hasText = row && row->GetTaskType() == task.taskType;
    Show(entity, TaskGoal(task.taskType, task.param),
         hasText ? row->GetDescribe()
         : kind  ? kind->GetTastTypeId()
                 : "",
         ActivityRewards::Of(task.reward));
}

void ActivityType13InfoCell::GetActivityRewards() { TakeReward(); }
void ActivityType13InfoCell::OpenGoBtn() { GoToTask(); }

void SevenDayActivityCell::ChangeData(int /*index*/, const Value& item) {
    const auto entity = item.As<SevenDayCellEntity>();
    const auto row = ActTaskManager::Instance()->GetDataByID(entity.taskInfo->TaskId);
    auto rewards = ItemInfoEntity::OfPairs(row->GetReward());
    // The box is a pair of item and count; a shorter list or an item of 0 means there is no box.
    if (const auto& box = row->GetBoxReward(); box.size() > 1 && box[0] > 0) {
        // The box goes to the front, so front() below is the box, and only the box gets the end
        // position.
        rewards.insert(rewards.begin(), ItemInfoEntity::Of(box[0], box[1]));
        rewards.front()->endPosition = entity.boxPosition;
    }
    Show({entity.maskManager, entity.taskInfo, entity.actInfo}, TaskGoal(row->GetTaskType(), row->GetParameter()),
         row->GetDescribe(), std::move(rewards));
}

// The last days of the first week are only for the boxes.
bool SevenDayActivityCell::CanAdvance(const Msg::ActivityInfo& activity) const {
    // With a duration of 5, tasks count until exactly 5 * kDay after the start; at that moment the
    // result is already false.
    const int days = ServerConfigManager::Instance()->GetCommanderMissionDuration();
    return OvrenUtils::GetCurrentSeverTime() < activity.startTime + days * ActivityModel::kDay;
}

void SevenDayActivityCell::ClickFinishBtn() { TakeReward(); }
void SevenDayActivityCell::ClickGoBtn() { GoToTask(); }

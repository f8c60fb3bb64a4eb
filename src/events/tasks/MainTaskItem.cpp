#include "events/tasks/MainTaskItem.h"

#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenDebug.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/MainTask.h"
#include "hero/roster/HeroInfoController.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(MainTaskItem, rewardParent, rewardCell, ClickGoBtn, ClickRewardBtn)
BIND(PlotCell)

std::vector<Ref<MainTaskEntity>> MainTaskEntity::Of(const std::vector<TaskModel::Task>& tasks, TaskModel::List type) {
    std::vector<Ref<MainTaskEntity>> entities;
    for (const auto& task : tasks) {
        if (MainTaskManager::Instance()->GetDataByID(task->TaskId))
            entities.push_back(MakeRef(MainTaskEntity{task, type}));
        else
            OvrenDebug::LogError(fmt::format("there is no task {}", task->TaskId));
    }
    return entities;
}

void MainTaskItem::ChangeData(int, const Value& item) {
    mte = item.As<Ref<MainTaskEntity>>();
    const Msg::TaskInfo& task = *mte->taskInfo;
    mainTask = MainTaskManager::Instance()->GetDataByID(task.TaskId);
    const bool isForTomorrow = TaskModel::IsHeroAwaited(task);
    ShowTask(TaskGoal(*mainTask), isForTomorrow ? "Task.1511.Tomorrow" : mainTask->GetDescribe(),
             mainTask->GetTaskIcon(), {task.Value, task.State});
    if (isForTomorrow) goBtn->SetActive(false);
    if (rewardCell == "NoItemName_cell" || rewardCell == "SmallItem_cell")
        OvrenUtils::AddItems(TaskModel::GetRewards(mainTask->GetRewardShow()), rewardParent, rewardCells_, rewardCell);
}

void MainTaskItem::ClickGoBtn() {
    const auto task = mainTask;  // copied, because closing the window may destroy this cell
    UIManager::CloseWithOutTime(false);
    OvrenTaskManager::Instance()->StartTaskNormalGuide(task);
}

// Claims the rewards. Copies them first: when the response arrives, the cell may show another task, and the window may
// be closed.
void MainTaskItem::ClickRewardBtn() {
    if (UIManager::GetCurrentUIName() == UIName::UI_GetRewards) UIManager::CloseWithOutTime(false);
    std::vector<std::pair<Ref<ItemInfoEntity>, Vector3>> flights;
    const auto rewards = TaskModel::GetRewards(mainTask->GetRewardShow());
    for (const auto& reward : rewards) {
        const auto cell = rewardCells_.find(static_cast<int>(flights.size()));
        flights.emplace_back(reward, (cell == rewardCells_.end() ? Owner() : cell->second->Owner()).Position());
    }
    ShowEff();
    const Msg::GetMainTaskReward request{.TaskId = mainTask->GetID(), .TaskType = static_cast<int32_t>(mte->type)};
    SendOrder(request, [flights, rewards, task = mainTask] {
        for (const auto& [reward, from] : flights) OvrenUtils::ShowIconTween(reward->id, reward->count, from);
        if (const int newcomer = HeroInfoController::FindHeroFor(rewards); newcomer > 0)
            return HeroInfoController::CallAndWelcome(newcomer);
        OvrenTaskManager::Instance()->StartAfterRewardGuide(task);
    });
}

void PlotCell::ClickRewardBtn() { Model<TaskModel>()->GetMainTaskReward(mte->taskInfo->TaskId, mte->type); }

void PlotCell::ShowProgress(Progress reached, int amount) {
    progress->SetText(Word("UI.TaskSchedule", {std::min(reached.value, amount), amount}));
}

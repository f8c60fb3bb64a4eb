#include "events/tasks/MainTaskItem.h"

#include "city/bag/ItemCells.h"
#include "city/bag/ItemInfoEntity.h"
#include "gds/MainTask.h"
#include "ui/widgets/FillCells.h"

BIND(MainTaskItem, rewards, ClickRewardBtn)
TEMPLATES(MainTaskItem, "MainTask_cell")

std::vector<Ref<MainTaskEntity>> MainTaskEntity::Of(const std::vector<TaskModel::Task>& tasks, TaskModel::List type) {
    std::vector<Ref<MainTaskEntity>> entities;
    for (const auto& task : tasks) entities.push_back(MakeRef<MainTaskEntity>(MainTaskEntity{task, type}));
    return entities;
}

void MainTaskItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    mte = item.As<Ref<MainTaskEntity>>();
    const auto row = MainTaskManager::Instance()->GetDataByID(mte->taskInfo->TaskId);
    ShowTask(TaskGoal(*row), row->GetDescribe(), row->GetTaskIcon(), {mte->taskInfo->Value, mte->taskInfo->State});
    FillCells(rewards, TaskModel::GetRewards(row->GetRewardShow()));
}

void MainTaskItem::ClickRewardBtn() { TaskModel::GetMainTaskReward(mte->taskInfo->TaskId, mte->type); }

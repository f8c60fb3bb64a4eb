#pragma once
#include "events/tasks/TaskCell.h"
#include "events/tasks/TaskModel.h"

class SmallItemInfoDataCell;

// A task with the list that it belongs to.
struct MainTaskEntity {
    TaskModel::Task taskInfo;
    TaskModel::List type;

    static std::vector<Ref<MainTaskEntity>> Of(const std::vector<TaskModel::Task>& tasks, TaskModel::List type);
};

// A task of the way through the game or of the story, with what it brings.
class MainTaskItem : public TaskCell {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<MainTaskEntity>
    void ClickRewardBtn();

private:
    BOUND(MainTaskItem)
    std::vector<Handle<SmallItemInfoDataCell>> rewards;
    Ref<MainTaskEntity> mte;
};

#pragma once
#include "core/OvrenUtils.h"
#include "events/tasks/TaskCell.h"
#include "events/tasks/TaskModel.h"

// A task, and the list to which it belongs: the main and side tasks, or the story.
struct MainTaskEntity {
    TaskModel::Task taskInfo;
    TaskModel::List type;

    static std::vector<Ref<MainTaskEntity>> Of(const std::vector<TaskModel::Task>& tasks, TaskModel::List type);
};

// A list cell that shows a main task, side task or story task, with its rewards.
class MainTaskItem : public TaskCell {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<MainTaskEntity>
    void ClickGoBtn();
    virtual void ClickRewardBtn();  // claims the rewards, whose icons then fly to their place on the screen

protected:
    Ref<MainTaskEntity> mte;

private:
    BOUND(MainTaskItem)
    Handle<SceneObject> rewardParent;
    // Name of the XML template for the cells that show the rewards. The task only shows rewards if this is
    // NoItemName_cell or SmallItem_cell.
    std::string rewardCell;
    OvrenUtils::Cells rewardCells_;
    Ref<Ovren::GDS::MainTask> mainTask;
};

// A task in the window of a chapter. Its claimed rewards appear in a popup; those of other tasks fly to their place on
// the screen.
class PlotCell : public MainTaskItem {
public:
    void ClickRewardBtn() override;

private:
    BOUND(PlotCell)
    void ShowProgress(Progress reached, int amount) override;
};

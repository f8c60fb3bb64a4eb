#include "events/tasks/TaskCell.h"

#include "city/screen/City.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "events/tasks/TaskModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TaskCell, icon, taskName, progress, progressBar, goBtn, rewardBtn, doneTxt, ClickGoBtn)

void TaskCell::ShowTask(const TaskGoal& task, const std::string& text, const std::string& picture, Progress reached) {
    goal_ = std::make_shared<TaskGoal>(task);
    taskName->SetText(TaskModel::GetTaskDesc(task, text));
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(picture, AssetManager::Atlas_EventIcon));

    const int amount = std::max(1, task.Amount());
    const int value = reached.state == TaskState::Running ? std::min(reached.value, amount) : amount;
    progress->SetText(value >= amount ? LocalizationMgr::GetTextForKey("UI.Finished")
                                      : LocalizationMgr::GetTextForKey("UI.TaskSchedule", {value, amount}));
    progressBar->SetValue(static_cast<double>(value) / amount);
    goBtn->SetActive(reached.state == TaskState::Running);
    rewardBtn->SetActive(reached.state == TaskState::Done);
    doneTxt->SetActive(reached.state != TaskState::Running && reached.state != TaskState::Done);
}

void TaskCell::ClickGoBtn() {
    const auto goal = goal_;  // the cell goes with its window
    UIManager::CloseAllUi();
    if (goal) City::GoToTask(*goal);
}

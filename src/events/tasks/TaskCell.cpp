#include "events/tasks/TaskCell.h"

#include "content/AssetManager.h"
#include "events/tasks/TaskModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(TaskCell, icon, taskName, progress, progressBar, goBtn, rewardBtn, doneTxt, eff, claimable)

static bool IsStillOpen(int state) { return state == TaskState::Running || state == TaskState::Done; }

void TaskCell::ShowTask(const TaskGoal& task, const std::string& text, const std::string& picture, Progress reached) {
    const std::string description = TaskModel::GetTaskDesc(task, text);
    const size_t end = description.find('\n');
    taskName->SetText(end == description.npos
                          ? description
                          : Word("UI.TaskAndJoke", {description.substr(0, end), description.substr(end + 1)}));
    const auto enemy = TaskModel::GetEnemyIcon(task);
    icon->SetSprite(enemy ? enemy
                          : AssetManager::Instance()->LoadSpriteFromAtlas(picture, AssetManager::Atlas_EventIcon));
    const int amount = std::max(1, task.Amount());
    ShowProgress(reached, amount);
    progressBar->SetValue(reached.state == TaskState::Running ? static_cast<double>(reached.value) / amount : 1);
    goBtn->SetActive(reached.state == TaskState::Running);
    rewardBtn->SetActive(reached.state == TaskState::Done);
    if (claimable) claimable->SetActive(reached.state == TaskState::Done);
    doneTxt->SetActive(!IsStillOpen(reached.state));
}

void TaskCell::ShowProgress(Progress reached, int amount) {
    progress->Owner().SetActive(IsStillOpen(reached.state));
    progress->SetText(reached.value >= amount ? Word("UI.Finished") : Word("UI.TaskSchedule", {reached.value, amount}));
}

void TaskCell::ShowEff() {
    eff->SetActive(true);
    CancelCall(&TaskCell::CloseEff);
    CallAfter(1, &TaskCell::CloseEff);
}

void TaskCell::CloseEff() { eff->SetActive(false); }

#include "events/pass/WarPassTaskUI.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(WarPassTaskUI, unlock, locked, taskName, taskProgress, TaskHonor, lockedTime, taskIco, ClickGoBtn)

void WarPassTaskUI::ChangeData(int, const Value& item) {
    const auto record = item.As<Ref<WarPassTaskItem>>();
    unlock->SetActive(!record->locked);
    locked->SetActive(record->locked);
    if (record->locked) return lockedTime->SetText(Word("UI.WarpassUnlockDays", {record->locdedDay, record->count}));

    taskProgress->SetText(OvrenUtils::OutOf(record->task->CurValue, record->task->NeedValue));
    TaskHonor->SetText(Word("UI.TextAndRest", {Word("UI.BattlepassHonor"), record->task->AddScore}));
    task = WarPassTaskManager::Instance()->GetDataByID(record->task->Id);
    taskName->SetText(task ? TaskModel::GetTaskDesc({task->GetTaskType(), task->GetParameter()}, task->GetDescribe())
                           : "");
    if (task)
        taskIco->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas(task->GetTaskIcon(), AssetManager::Atlas_EventIcon));
}

void WarPassTaskUI::ClickGoBtn() {
    if (!task) return;
    UIManager::CloseWithOutTime(false);
    OvrenTaskManager::Instance()->StarGuideTask(task->GetParameter(), task->GetTaskType(), task->GetId());
}

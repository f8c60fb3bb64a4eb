#include "events/tasks/DailyTaskItem.h"

#include "city/screen/DooberManager.h"
#include "content/AssetManager.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/DailyTask.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(DailyTaskItem, score, icon_activity, ClickGoBtn, ClickRewardBtn)

void DailyTaskItem::ChangeData(int, const Value& item) {
    entity = item.As<Ref<DailyTaskEntity>>();
    const auto& row = *entity->dailyTask;
    ShowTask(TaskGoal(row), row.GetDescribe(), row.GetTaskIcon(), {entity->val, entity->state});
    score->SetText(LocalizationMgr::GetTextForKey("UI.TaskActivity", {row.GetScore()}));
}

void DailyTaskItem::ClickGoBtn() {
    const auto row = entity->dailyTask;  // copied, because closing the window may destroy this cell
    UIManager::CloseWithOutTime(false);
    OvrenTaskManager::Instance()->StarGuideTask(row->GetParameter(), row->GetTaskType(), row->GetID());
}

void DailyTaskItem::ClickRewardBtn() {
    const Msg::GetDailyTaskReward request{.TaskId = entity->dailyTask->GetID()};
    if (OvrenNetworkManager::Instance()->IsAsking(RouteName::GetDailyTaskReward, request)) return;
    CreateDoober();
    SendOrder(request, [self = Handle(this)] {
        OvrenEventManager::SendMessage(EventName::Refresh_DailyTask);
        if (self) self->ShowEff();
    });
}

int DailyTaskItem::DooberCount(int points) {
    const auto oneFor = [points](double each) { return static_cast<int>(std::ceil(points / each)); };
    return points <= 10 ? oneFor(2.5) : points <= 120 ? oneFor(40) + 4 : std::min(10, oneFor(240) + 7);
}

// Lets icons fly from the task to the day's score: the more points the task brings, the more icons.
void DailyTaskItem::CreateDoober() const {
    const int points = entity->dailyTask->GetScore();
    const auto target = UIManager::GetCurrentUI()->Owner().FindInside("icon_doober_target_activity");
    if (!target) return;
    DooberManager::CreaterDoober({.startPos = icon_activity->Position(),
                                  .targetPos = target->Position(),
                                  .iconName = "UI_ico_Activity",
                                  .iconPath = AssetManager::Atlas_UI,
                                  .count = DooberCount(points)});
}

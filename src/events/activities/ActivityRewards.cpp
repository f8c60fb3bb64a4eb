#include "events/activities/ActivityRewards.h"

#include "city/bag/ItemInfoDataCell.h"
#include "events/activities/ActivityModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/ActivityType.h"
#include "rules/TaskGoal.h"
#include "ui/windows/UIManager.h"

namespace ActivityRewards {

static bool IsEventWithTasks(const Ref<Msg::ActivityInfo>& activity) {
    const int type = ActivityModel::GetActivityType(activity);
    return type == ActivityType::OperatorTasks || type == ActivityType::RepeatedTasks;
}

Items Of(const std::vector<Ref<Msg::RewardInfo>>& rewards) {
    Items items;
    for (const auto& reward : rewards)
        items.push_back(MakeRef(ItemInfoEntity{reward->id, reward->count, reward->index}));
    std::ranges::stable_sort(items, {}, [](const auto& item) { return item->quality; });
    return items;
}

void Show(const Items& items, const Handle<SceneObject>& parent, OvrenUtils::Cells& cells,
          const Handle<UIMaskManager>& mask, std::string_view cell) {
    OvrenUtils::AddItems(items, parent, cells, cell);
    if (!mask) return;
    for (const auto& [place, shown] : cells) {
        mask->AddClickArea(shown->Owner().Rect());
        Cast<ItemInfoDataCell>(shown)->MaskClickEvent = mask->GetClickEvent();
    }
}

void PopUp(const Items& items) {
    if (UIManager::GetCurrentUIName() == UIName::UI_GetRewards) UIManager::CloseWithOutTime(false);
    UIManager::OpenRewardsTips(items);
}

// Claims the next reward that waits in an event with tasks. Returns false if there is none, or no room for its items.
static bool ClaimNext(const Items& earlier) {
    for (const auto& activity : Model<ActivityModel>()->GetActivityInfoList())
        for (const auto& task : activity->Tasks) {
            if (!IsEventWithTasks(activity) || task->State != TaskState::Done ||
                IsAskedTwice(Msg::GetActivityTaskReward{.id = task->TaskId, .activityId = activity->id}))
                continue;
            const Items items = Of(task->reward);
            if (ItemInfoEntity::Joined(earlier, items).size() > ItemInfoEntity::kMostInPopup) continue;
            Claim(activity->id, task, items, {}, earlier);
            return true;
        }
    return false;
}

void Claim(int activityId, const Ref<Msg::TaskInfo>& task, const Items& items, const std::function<void()>& taken,
           const Items& earlier) {
    const auto claimed = [=] {
        task->State = TaskState::Taken;  // marked here, because the server's push may arrive later
        if (taken) taken();
        const Items all = ItemInfoEntity::Joined(earlier, items);
        const auto activity = Model<ActivityModel>()->GetActivityInfo(activityId);
        if (!activity || !IsEventWithTasks(activity) || !ClaimNext(all)) PopUp(all);
    };
    SendOrder(Msg::GetActivityTaskReward{.id = task->TaskId, .activityId = activityId}, claimed, [earlier] {
        if (!earlier.empty()) PopUp(earlier);
    });
}

}  // namespace ActivityRewards

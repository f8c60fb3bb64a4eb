#include "events/activities/ActivityRewards.h"

#include "city/bag/ItemInfoDataCell.h"
#include "net/ServerRequests.h"
#include "rules/TaskGoal.h"
#include "ui/windows/UIManager.h"

namespace ActivityRewards {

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

void Claim(int activityId, const Ref<Msg::TaskInfo>& task, Items items, std::function<void()> taken) {
    SendOrder(Msg::GetActivityTaskReward{.id = task->TaskId, .activityId = activityId}, [task, items, taken] {
        task->State = TaskState::Taken;  // marked here, because the server's push may arrive later
        taken();
        PopUp(items);
    });
}

}  // namespace ActivityRewards

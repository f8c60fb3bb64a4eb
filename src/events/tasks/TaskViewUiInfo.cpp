/*
 * Turns on the requested tab of a task window, and fills or hides the reward widgets of its cells.
 */
#include "events/tasks/TaskViewUiInfo.h"

#include "core/OvrenUtils.h"

BIND(TaskViewUiInfo, toggles)
BIND(TaskRewardItem, icon, count)
BIND(MainTaskItemInfo, taskSlider, taskName, rewards)

void TaskViewUiInfo::InitUIData(const Values& parameters) {
    // Tab 3 is toggles[2]; a number without a tab makes at() throw.
    const auto& tab = toggles.at(parameters[0].Or(1) - 1);
    tab->SetOn(true);
    tab->RaiseChange(true);
}

void TaskRewardItem::Init(const Ref<Sprite>& sprite, int number) {
    icon->SetSprite(sprite);
    count->SetText(OvrenUtils::CovrtToCountName(number));
    Owner().SetActive(number > 0);
}

void TaskRewardItem::Hide() { Owner().SetActive(false); }

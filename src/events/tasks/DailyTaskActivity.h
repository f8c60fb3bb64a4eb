#pragma once
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UISounds.h"

namespace Ovren::GDS {
class DailyTaskBox;
}

// A chest that the day's points open.
class DailyTaskActivity : public UISounds {
public:
    // Shows whether the chest can be opened. `holes` finds the elements that still get taps while the chest's tips are
    // open.
    void UpdateBoxStatus(UIMaskManager::OvrenUiClickEvent holes);
    void ClickReward();  // takes the chest's contents; if they can't be taken, shows what they are
    void OpenTips() const;

private:
    BOUND(DailyTaskActivity)
    int boxId = 0;  // id of the chest in the table DailyTaskBox
    Handle<Text> score;
    Handle<SceneObject> getReward, getEffect;  // mark of an emptied chest; glow of a chest that can be opened
    Ref<Ovren::GDS::DailyTaskBox> dtb;
    UIMaskManager::OvrenUiClickEvent clickEvent;
};

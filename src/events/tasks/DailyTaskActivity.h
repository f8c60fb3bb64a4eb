#pragma once
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UISounds.h"

namespace Ovren::GDS {
class DailyTaskBox;
}

// A chest that the day's points open.
class DailyTaskActivity : public UISounds {
public:
    void UpdateBoxStatus(UIMaskManager::OvrenUiClickEvent holes);  // `holes`: areas where taps pass the tip
    void ClickReward();                                            // takes the chest's contents, or shows them
    void OpenTips() const;

private:
    BOUND(DailyTaskActivity)
    int boxId = 0;  // row of DailyTaskBox
    Handle<Text> score;
    Handle<SceneObject> getReward, getEffect;  // the chest is empty; the chest can be opened
    Ref<Ovren::GDS::DailyTaskBox> dtb;
    UIMaskManager::OvrenUiClickEvent clickEvent;
};

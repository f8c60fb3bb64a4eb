#pragma once
#include "events/activities/centre/BaseActivityButton.h"

// The button of the main screen that opens the milestones. It is only shown while a reward waits there.
class MilestoneButton : public BaseActivityButton {
public:
    void UpdateButtonState() override;
    void OnMoveTo();
    void OnStart() override;

private:
    BOUND(MilestoneButton)
    Handle<SceneObject> milestoneGo;
};

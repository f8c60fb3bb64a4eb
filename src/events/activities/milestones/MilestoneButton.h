#pragma once
#include "events/activities/centre/BaseActivityButton.h"

// Leads from the main screen to the milestones while a reward waits there.
class MilestoneButton : public BaseActivityButton {
public:
    void UpdateButtonState() override;
    void OnMoveTo();
    void OnStart() override;

private:
    BOUND(MilestoneButton)
    Handle<SceneObject> milestoneGo;
};

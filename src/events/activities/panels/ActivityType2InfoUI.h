#pragma once
#include "events/activities/centre/ActivityPanel.h"

// The panel of an activity with tasks from the tables.
class ActivityType2InfoUI : public ActivityPanel {
public:
    void Hide() override;

private:
    BOUND(ActivityType2InfoUI)
    void ShowActivity() override;
    void ShowAnswer() override;
    void ShowUpdate() override;

    Handle<Text> Name, Desc, Time;
    Handle<LoopScrollRect> loopScrollRect;
};

#pragma once
#include "events/activities/ActivityModel.h"
#include "gds/ActivityCenter.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The panel of one activity in the centre. Its template is "ActivityType" followed by the activity's type.
class ActivityPanel : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::ActivityInfo>]

protected:
    virtual void ShowActivity() = 0;  // fills the panel; called each time the player chooses the activity
    virtual void ShowAnswer() {}      // updates the panel; called when the response to GetActivityInfo has arrived
    // Updates the panel after the server has pushed a new record of its activity. Only called if the panel has called
    // FollowUpdates.
    virtual void ShowUpdate() {}

    virtual void GetActivityInfo();
    void FollowUpdates();
    void UnRegister();

    // Returns the text "Ends in …" for the activity, whose length comes from the table ActivityCenter.
    std::string RemainingTime() const;
    // Keeps the remaining time in this text up to date. Shows nothing if the table gives the activity no time limit.
    void ShowTimeLimit(const Handle<Text>& text);

    Ref<Msg::ActivityInfo> activityInfo;
    // The activity's row; nothing if the tables don't contain the activity.
    Ref<Ovren::GDS::ActivityCenter> activityCenter;
    Handle<UIMaskManager> maskManager;

private:
    BOUND(ActivityPanel)
    void UpdateActivityInfoData(const Value& obj);
    void RefreshTimeLimit();

    Handle<Text> timeLimit_;
};

#pragma once
#include "events/activities/centre/ActivityPanel.h"

// Tells of an activity that sums up what the player buys: its name, what it is about, and its days.
class AccumulatedRechargeUiInfo : public ActivityPanel {
public:
    void InitData(const std::string& title, const std::string& des);  // by their keys
    void InitTimeFormat(int64_t StartTime, int lastDay);

private:
    BOUND(AccumulatedRechargeUiInfo)
    void ShowActivity() override;

    Handle<Text> titleTxt, desTxt, timeTxt;
};

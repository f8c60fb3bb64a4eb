#pragma once
#include "city/screen/QuickUseWindow.h"

// The window in which the player hires a second crew of builders, or extends its time.
class OpenSecondBuildTeam : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;
    void OpenVip();  // shows the VIP level that brings the second crew for good

private:
    BOUND(OpenSecondBuildTeam)
    void Refresh() override;
    void OpenBuildingTeam();
    void CountDown();

    Handle<Image> Icon;
    Handle<Text> Time, forGood, vipLevel;
};

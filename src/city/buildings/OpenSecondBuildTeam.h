#pragma once
#include "city/screen/QuickUseWindow.h"

// The window in which the player hires a second crew of builders, or extends its time.
class OpenSecondBuildTeam : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(OpenSecondBuildTeam)
    void Refresh() override;
    void OpenBuildingTeam();
    void CountDown();

    Handle<Image> Icon;
    Handle<Text> Time;
};

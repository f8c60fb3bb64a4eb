#pragma once
#include "ui/windows/BaseUI.h"

class ActivityType20InfoUI;

// The popup about a titan's skin that recruiting may bring. It opens by itself once a day.
class TitanActivityDrawCardUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TitanActivityDrawCardUi)
    Handle<ActivityType20InfoUI> Info;
};

#pragma once
#include "ui/windows/BaseUI.h"

class ActivityType20InfoUI;

// Opens by itself, once a day, to tell of a skin that recruiting may bring.
class TitanActivityDrawCardUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TitanActivityDrawCardUi)
    Handle<ActivityType20InfoUI> Info;
};

#pragma once
#include "ui/windows/BaseUI.h"

// A hint about moving buildings. Its text is in the template.
class MoveBuildingTips : public BaseUI {
public:
    void InitUIData(const Values&) override {}

private:
    BOUND(MoveBuildingTips)
};

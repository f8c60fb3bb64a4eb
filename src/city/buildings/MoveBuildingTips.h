#pragma once
#include "ui/windows/BaseUI.h"

// A hint about moving buildings. All that it says stands in its template.
class MoveBuildingTips : public BaseUI {
public:
    void InitUIData(const Values&) override {}

private:
    BOUND(MoveBuildingTips)
};

#pragma once
#include "ui/windows/BaseUI.h"

// A hint about moving buildings. No XML file uses this class at present.
class MoveBuildingTips : public BaseUI {
public:
    void InitUIData(const Values&) override {}

private:
    BOUND(MoveBuildingTips)
};

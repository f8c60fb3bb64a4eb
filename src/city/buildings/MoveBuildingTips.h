#pragma once
#include "ui/windows/BaseUI.h"

// A hint about moving buildings. No XML file uses this class at present.
class MoveBuildingTips : public BaseUI {
private:
    BOUND(MoveBuildingTips)
};

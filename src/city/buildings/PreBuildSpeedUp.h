#pragma once
#include "ui/windows/BaseUI.h"

// Offers to make the work on a block faster.
class PreBuildSpeedUp : public BaseUI {
public:
    void InitUIData(const Values& parameters) override { blockId = parameters[0].As<int>(); }
    void ClickSpeedUp();

private:
    BOUND(PreBuildSpeedUp)
    int blockId = 0;
};

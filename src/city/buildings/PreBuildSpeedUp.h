#pragma once
#include "ui/windows/BaseUI.h"

// The popup that offers to speed up the job of a block. Nothing opens it at present.
class PreBuildSpeedUp : public BaseUI {
public:
    void InitUIData(const Values& parameters) override { blockId = parameters[0].As<int>(); }
    void ClickSpeedUp();

private:
    BOUND(PreBuildSpeedUp)
    int blockId = 0;
};

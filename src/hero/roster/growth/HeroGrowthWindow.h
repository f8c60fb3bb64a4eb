#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

// A window in which one hero grows. Its arrows turn the screen below to another hero; it keeps its own.
class HeroGrowthWindow : public BaseUI {
public:
    void LeftButton();
    void RightButton();

protected:
    Ref<HeroData> mHeroData;

private:
    BOUND(HeroGrowthWindow)
};

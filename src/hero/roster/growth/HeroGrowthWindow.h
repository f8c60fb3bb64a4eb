#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

// A window in which one hero grows. Its arrows turn the screen below to another one, and the window goes along, or
// leaves when there is nothing in it for him.
class HeroGrowthWindow : public BaseUI {
public:
    void LeftButton();
    void RightButton();
    void OnStart() override;

protected:
    virtual bool CanGrow(const HeroData& hero) const = 0;
    virtual void ShowHero() = 0;  // mHeroData

    Ref<HeroData> mHeroData;

private:
    BOUND(HeroGrowthWindow)
    void Follow();
};

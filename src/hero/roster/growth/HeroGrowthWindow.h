#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

// The base class of windows that develop a hero. Their arrow buttons switch the window below to another hero. This
// window follows, or closes if the new hero can't be developed here.
class HeroGrowthWindow : public BaseUI {
public:
    void LeftButton();
    void RightButton();
    void OnStart() override;

protected:
    virtual bool CanGrow(const HeroData& hero) const = 0;
    virtual void ShowHero() = 0;  // shows the hero mHeroData in this window

    Ref<HeroData> mHeroData;

private:
    BOUND(HeroGrowthWindow)
    void Follow();
};

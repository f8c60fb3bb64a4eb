#pragma once
#include "ui/windows/BaseUI.h"

class HeroAttributesShowCtrl;

// The window that celebrates a hero's new star. Parameters: [the hero now, the hero before].
class StarUpWinInfoUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnExit() override;

    void Share();

private:
    BOUND(StarUpWinInfoUI)
    Handle<Text> heroName, oldLevel, newLevel;
    std::vector<Handle<Image>> StartObjs, Skills;
    Handle<HeroAttributesShowCtrl> AttributesShow;
};

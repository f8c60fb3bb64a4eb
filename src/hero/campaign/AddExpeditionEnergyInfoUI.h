#pragma once
#include "city/screen/QuickUseWindow.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// Something of the player's that items raise: his experience, or the strength that he needs for marches and for
// missions. Strength also comes back by itself.
class AddExpeditionEnergyInfoUI : public QuickUseWindow {
public:
    enum Kind { Marches = 11, Missions = 13, Experience = 16 };  // also rows of ItemQuickUse

    void InitUIData(const Values& parameters) override;  // [Kind]

private:
    BOUND(AddExpeditionEnergyInfoUI)
    void Refresh() override;
    void ShowExperience();
    void ShowStrength();
    void RecoveryTime();

    Handle<Text> Tatle, Desc, Level, SliderValue;
    Handle<Slider> slider;
    Kind type = Marches;
    int CurPower = 0, MaxPower = 1;
    int shownLevel_ = 0;
};

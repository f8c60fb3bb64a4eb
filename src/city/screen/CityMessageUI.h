#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the hourly output of the mines by resource, and the amount that is protected.
class CityMessageUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void MetalInfoButton() { ShowResource(1); }
    void EnergyInfoButton() { ShowResource(2); }
    void AdamantiumInfoButton() { ShowResource(3); }
    void PsychicInfoButton() { ShowResource(4); }

private:
    BOUND(CityMessageUI)
    void Unlocked();
    // Shows the mines of a resource, and the output on its tab. When the player changes the tab, this function is
    // called for the old tab first and then for the new one.
    void ShowResource(int resourceType);
    void BulidingName(int buildType);

    std::vector<Handle<Toggle>> tabs;        // tabs for metal, energy, adamantium and psychic
    std::vector<Handle<Text>> yields;        // hourly output, shown on the tabs
    std::vector<Handle<Text>> names, locks;  // name of the resource, or the condition that unlocks it
    Handle<Text> PlantType, BaseYields, SumAddtion, HouseProtect, Fuel, R2Expend;
    Handle<LoopScrollRect> UnitScrollView;
};

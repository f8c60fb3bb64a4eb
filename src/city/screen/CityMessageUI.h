#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// What the mines of each resource give in an hour, and how much of it is safe.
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
    void ShowResource(int resourceType);  // the tab that goes off calls it, too, but before the new one
    void BulidingName(int buildType);

    std::vector<Handle<Toggle>> tabs;        // metal, energy, velium, aether
    std::vector<Handle<Text>> yields;        // on the tabs: what comes in an hour
    std::vector<Handle<Text>> names, locks;  // and the resource, or when it is met
    Handle<Text> PlantType, BaseYields, SumAddtion, HouseProtect, Fuel, R2Expend;
    Handle<LoopScrollRect> UnitScrollView;
};

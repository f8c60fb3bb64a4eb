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
    void ShowResource(int resourceType);  // the tab that goes off calls it, too, but before the new one

private:
    BOUND(CityMessageUI)
    std::vector<Handle<Toggle>> tabs;  // metal, energy, velium, aether
    std::vector<Handle<Text>> yields;  // on the tabs: what comes in an hour, or when the resource is met
    Handle<Text> PlantType, BaseYields, SumAddtion, HouseProtect, Fuel;
    Handle<LoopScrollRect> UnitScrollView;
};

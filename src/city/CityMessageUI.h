#pragma once
#include "ui/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// What the mines of each resource give in an hour, and how much of it is safe.
class CityMessageUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void MetalInfoButton(bool open);
    void EnergyInfoButton(bool open);
    void AdamantiumInfoButton(bool open);
    void PsychicInfoButton(bool open);

private:
    BOUND(CityMessageUI)
    void Show(int resourceType);

    Handle<Toggle> R1, R3, R4;
    Handle<Text> PlantType, BaseYields, SumAddtion, HouseProtect, Fuel;
    Handle<LoopScrollRect> UnitScrollView;
};

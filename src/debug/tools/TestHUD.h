#pragma once
#include "core/OvrenUtils.h"

class SimpleHUD;

// A component with which a developer tries out labels of the world map: it shows one over its object.
class TestHUD : public Component {
public:
    void OnApply();
    void OnStart() override;

private:
    BOUND(TestHUD)
    void SetHUDInfo();

    std::string alliaceName, cityName;
    Color color;
    GameDataType gameDataType = GameDataType::World_Monster;
    int lev = 0;
    Handle<SimpleHUD> hud;
};
